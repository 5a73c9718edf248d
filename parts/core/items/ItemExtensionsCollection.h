#pragma once

#include <algorithm>
#include <memory>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Parts {

// What a view marks an entry with.
class ItemConfigExtension {
 public:
  virtual ~ItemConfigExtension() = default;
};

// A mark that says all by being there.
class BoolItemConfigExtension : public ItemConfigExtension {};
class IsCollectedItemConfigExtension : public BoolItemConfigExtension {};
class IsSelectedItemConfigExtension : public BoolItemConfigExtension {};

// The marks of one entry, each class at most once.
class ItemExtensionsCollection {
 public:
  template <class T>
  bool GetState() const {
    return std::ranges::any_of(_extensions, Is<T>);
  }
  template <class T>
  void SetState(bool state) {
    if (state == GetState<T>()) return;
    state ? Add(std::make_shared<T>()) : Remove<T>();
  }
  // In the place of the one that is there; none removes it.
  template <class T>
  void SetState(std::shared_ptr<T> extension) {
    extension ? Add(std::move(extension)) : Remove<T>();
  }

  void Add(std::shared_ptr<ItemConfigExtension> extension) {
    std::erase_if(_extensions, [&](const auto& held) { return typeid(*held.get()) == typeid(*extension.get()); });
    _extensions.push_back(std::move(extension));
  }
  template <class T>
  void Remove() {
    std::erase_if(_extensions, Is<T>);
  }
  void CopyFrom(const ItemExtensionsCollection& other) { _extensions = other._extensions; }
  const std::vector<std::shared_ptr<ItemConfigExtension>>& Get() const { return _extensions; }

 private:
  template <class T>
  static bool Is(const std::shared_ptr<ItemConfigExtension>& extension) {
    const ItemConfigExtension& one = *extension;
    return typeid(one) == typeid(T);
  }

  std::vector<std::shared_ptr<ItemConfigExtension>> _extensions;
};

}  // namespace Parts
