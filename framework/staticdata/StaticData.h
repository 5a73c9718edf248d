#pragma once

#include <functional>
#include <memory>
#include <set>
#include <stdexcept>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/base/Promise.h"
#include "framework/core/ICustomService.h"
#include "framework/staticdata/IStaticDataEntry.h"

namespace Halvik::Data {

// All groups of a game's configuration. Main thread only.
class StaticData : public ICustomService, public Tracked {
 public:
  using Groups = std::vector<std::shared_ptr<IStaticDataEntry>>;

  // The game's own groups, then those that features registered.
  const Groups& GetAll();
  // Logs a message and returns null if there is no such group.
  IStaticDataEntry* GetByName(std::string_view name);

  // Returns the group of class T, including groups registered with StaticGroup.
  template <class T>
  T& Get() {
    GetAll();
    const auto found = _groupsByType.find(typeid(T));
    if (found == _groupsByType.end()) ThrowUnregistered(typeid(T));
    return static_cast<T&>(*found->second);
  }

  // Loads all groups not in `except`, spread over several frames if needed.
  Promise<> LoadAsync(std::set<std::string> except = {});
  void Clear();

  // The timestamp of the last stored server change; 0 after installation.
  virtual std::int64_t CurrentStaticDataTimestamp() const { return _timestamp; }
  void UpdateTimestamp(std::string_view text);

  // Returns a report of loading and parsing times, slowest first.
  std::string ParsingTimes();

  using MakeGroup = std::function<std::shared_ptr<IStaticDataEntry>()>;
  static void Register(MakeGroup make);

 protected:
  // A game's own groups, in the order in which they load.
  virtual Groups CacheEntries() { return {}; }

 private:
  [[noreturn]] static void ThrowUnregistered(const std::type_info& type);

  Groups _groups;
  std::unordered_map<std::type_index, IStaticDataEntry*> _groupsByType;
  std::int64_t _timestamp = 0;
};

// Registers a feature's group. A feature declares it once, in a .cpp file:
//
//   static const StaticGroup<StaticChests> chests("static_chests");
//
// and reads it with staticData.Get<StaticChests>().
template <class T>
struct StaticGroup {
  explicit StaticGroup(std::string name) {
    StaticData::Register([name = std::move(name)] { return std::make_shared<T>(name); });
  }
};

}  // namespace Halvik::Data
