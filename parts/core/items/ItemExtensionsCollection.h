#pragma once

#include <algorithm>
#include <memory>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Parts {

// What a view marks an entry with. Each class is present at most once.
class ItemConfigExtension {
 public:
  virtual ~ItemConfigExtension() = default;
};

class ItemExtensionsCollection {
 public:
  template <class T>
  bool GetState() const {
    return std::ranges::any_of(_extensions, Is<T>);
  }
  template <class T>
  void SetState(bool state) {
    if (state == GetState<T>()) return;
    if (state) {
      _extensions.push_back(std::make_shared<T>());
    } else {
      std::erase_if(_extensions, Is<T>);
    }
  }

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
