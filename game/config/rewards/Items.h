#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "parts/core/items/IItemConfig.h"

namespace Zemlo {

// An addition to the views of items, beside them on their object.
class ItemExtension : public Component {
 public:
  virtual void Setup(IItemConfig& config) = 0;
};

// The view of one kind of reward.
class ItemBase : public Component {
 public:
  virtual void Setup(IItemConfig& config) = 0;
  virtual bool IsValid(const IItemConfig& config) const = 0;  // it can show this one

  template <class T>
  T* GetExtension() const {
    for (const Ref<ItemExtension>& extension : _extensions) {
      if (auto* found = dynamic_cast<T*>(extension.Get())) return found;
    }
    return nullptr;
  }
  void SetupExtensions(IItemConfig& config) const;

 private:
  friend struct ItemBaseType;
  std::vector<Ref<ItemExtension>> _extensions;
};

// The views that rewards are shown with. What no view can show is no reward: without this object there are none.
class Items : public Component, public ICustomService {
 public:
  // For features that bring views of their own.
  void Add(ItemBase& itemTemplate) { _templates.push_back(&itemTemplate); }

  ItemBase* GetTemplate(const IItemConfig* config) const;
  bool IsValid(const IItemConfig* config) const { return GetTemplate(config) != nullptr; }
  static bool CanShow(const IItemConfig* config);  // false while there are no views at all

 protected:
  void Awake() override;
  void OnDestroy() override;

 private:
  friend struct ItemsType;
  std::vector<Ref<ItemBase>> _templates;
};

}  // namespace Zemlo
