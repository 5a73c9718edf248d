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
  // None, and a word in the log, when there is no group of that name.
  IStaticDataEntry* GetByName(std::string_view name);

  // The group of that class, also one that a feature registered (StaticGroup).
  template <class T>
  T& Get() {
    GetAll();
    const auto found = _groupsByType.find(typeid(T));
    if (found == _groupsByType.end()) ThrowUnregistered(typeid(T));
    return static_cast<T&>(*found->second);
  }

  // Loads the groups over as many frames as it takes, but those named.
  Promise<> LoadAsync(std::set<std::string> except = {});
  void Clear();

  // Of the server's last change that is stored here; 0 after an installation.
  virtual std::int64_t CurrentStaticDataTimestamp() const { return _timestamp; }
  void UpdateTimestamp(std::string_view text);

  // What loading and reading took, the slowest groups first.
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

// Groups of features are listed in no file. A feature says once, in a .cpp,
//
//   static const StaticGroup<StaticChests> chests("static_chests");
//
// and reads staticData.Get<StaticChests>().
template <class T>
struct StaticGroup {
  explicit StaticGroup(std::string name) {
    StaticData::Register([name = std::move(name)] { return std::make_shared<T>(name); });
  }
};

}  // namespace Halvik::Data
