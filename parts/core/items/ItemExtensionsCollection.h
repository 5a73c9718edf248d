#pragma once

#include <algorithm>
#include <memory>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Parts {

// Extra data that a view attaches to an item config.
class ItemConfigExtension {
 public:
  virtual ~ItemConfigExtension() = default;
};

// A flag: only its presence matters.
class BoolItemConfigExtension : public ItemConfigExtension {};
class IsCollectedItemConfigExtension : public BoolItemConfigExtension {};
class IsSelectedItemConfigExtension : public BoolItemConfigExtension {};

// The extensions of one item config.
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
  // Replaces the extension of type T. Null removes it.
  template <class T>
  void SetState(std::shared_ptr<T> extension) {
    Remove<T>();
    if (extension) Add(std::move(extension));
  }

  // Ignores duplicates. Flags of the same class count as duplicates.
  void Add(std::shared_ptr<ItemConfigExtension> extension) {
    const bool isFlag = dynamic_cast<BoolItemConfigExtension*>(extension.get()) != nullptr;
    const auto isEqual = [&](const auto& held) {
      return isFlag ? typeid(*held.get()) == typeid(*extension.get()) : held == extension;
    };
    if (std::ranges::none_of(_extensions, isEqual)) _extensions.push_back(std::move(extension));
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
