#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/staticdata/IStaticDataEntry.h"
#include "framework/staticdata/LazyObject.h"

namespace Halvik {

// The lazy values of a class, in declaration order.
class LazyObjectOwner {
 public:
  LazyObjectOwner(const LazyObjectOwner&) = delete;
  LazyObjectOwner& operator=(const LazyObjectOwner&) = delete;

 protected:
  LazyObjectOwner() = default;
  ~LazyObjectOwner() = default;

  const std::vector<ILazyObject*>& Declared() const { return _members; }

 private:
  friend class ILazyObject;
  void Add(ILazyObject& member) { _members.push_back(&member); }

  std::vector<ILazyObject*> _members;
};

// Values that a feature adds to a container. They are stored in the container's file.
class ILazyContainerExtension : public LazyObjectOwner {
 public:
  virtual ~ILazyContainerExtension() = default;
  const std::vector<ILazyObject*>& GetAllExtensions() const { return Declared(); }
};

// A group of named values, such as the game's settings, with one "name,JSON" per line. Main thread only.
class LazyContainer : public IStaticDataEntry, public LazyObjectOwner {
 public:
  explicit LazyContainer(std::string groupName) : _name(std::move(groupName)) {}

  const std::string& Name() const override { return _name; }
  std::int32_t DataCount() const override { return 0; }                   // the server does not count named values
  const std::vector<ILazyObject*>& GetAll() const { return Declared(); }  // excludes extensions

  std::int32_t LoadCount() const override { return _loading.Count; }
  double LoadDurationMs() const override { return _loading.Ms; }
  std::int32_t ParsingCounts() const override;
  double ParsingTimeMs() const override;

  void Load() override;
  bool ProcessLine(std::string_view line) override;
  void Clear() override;

  // An extension added after loading gets its values immediately.
  void AddExtension(std::shared_ptr<ILazyContainerExtension> extension);
  // Returns the first extension of type T, or null.
  template <class T>
  T* GetExtension() const {
    for (const auto& extension : _extensions) {
      if (auto* found = dynamic_cast<T*>(extension.get())) return found;
    }
    return nullptr;
  }

 protected:
  // Called before any change, so that subclasses can drop derived data.
  virtual void ClearCachedData() {}

 private:
  std::vector<ILazyObject*> AllMembers() const;
  ILazyObject* Store(std::string_view line);

  const std::string _name;
  std::vector<std::shared_ptr<ILazyContainerExtension>> _extensions;
  TimingStats _loading;
};

}  // namespace Halvik
