#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/staticdata/IStaticDataEntry.h"
#include "framework/staticdata/LazyObject.h"

namespace Halvik {

// The values that a class declares, in that order.
class LazyObjects {
 public:
  LazyObjects(const LazyObjects&) = delete;
  LazyObjects& operator=(const LazyObjects&) = delete;

 protected:
  LazyObjects() = default;
  ~LazyObjects() = default;

  const std::vector<ILazyObject*>& Declared() const { return _members; }

 private:
  friend class ILazyObject;
  void Add(ILazyObject& member) { _members.push_back(&member); }

  std::vector<ILazyObject*> _members;
};

// Values that a feature adds to a container; they stand in the same file.
class ILazyContainerExtension : public LazyObjects {
 public:
  virtual ~ILazyContainerExtension() = default;
  const std::vector<ILazyObject*>& GetAllExtensions() const { return Declared(); }
};

// A group of named values, such as the game's settings: "name,JSON" a line. Main thread only.
class LazyContainer : public IStaticDataEntry, public LazyObjects {
 public:
  explicit LazyContainer(std::string groupName) : _name(std::move(groupName)) {}

  const std::string& Name() const override { return _name; }
  std::int32_t DataCount() const override { return 0; }                   // the server counts no values
  const std::vector<ILazyObject*>& GetAll() const { return Declared(); }  // without those of extensions

  std::int32_t LoadCount() const override { return _loading.Count; }
  double LoadDurationMs() const override { return _loading.Ms; }
  std::int32_t ParsingCounts() const override;
  double ParsingTimeMs() const override;

  void Load() override;
  bool ProcessLine(std::string_view line) override;
  void Clear() override;

  // Late ones get their values at once.
  void AddExtension(std::shared_ptr<ILazyContainerExtension> extension);
  // The first one of the class; none when nobody added it.
  template <class T>
  T* GetExtension() const {
    for (const auto& extension : _extensions) {
      if (auto* found = dynamic_cast<T*>(extension.get())) return found;
    }
    return nullptr;
  }

 protected:
  // Before anything changes: for what a group derives from its values.
  virtual void ClearCachedData() {}

 private:
  std::vector<ILazyObject*> AllMembers() const;
  ILazyObject* Store(std::string_view line);

  const std::string _name;
  std::vector<std::shared_ptr<ILazyContainerExtension>> _extensions;
  TimingStats _loading;
};

}  // namespace Halvik
