#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "parts/core/items/IItemConfig.h"

namespace Zemlo {

// An add-on for an item view, attached to the same object.
class ItemExtension : public Component {
 public:
  virtual void Setup(IItemConfig& config) = 0;
};

// The view of one kind of reward.
class ItemBase : public Component {
 public:
  virtual void Setup(IItemConfig& config) = 0;
  virtual bool IsValid(const IItemConfig& config) const = 0;  // whether this view can show the config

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

// The registry of reward views. Rewards that no view can show are omitted, so without this service all are.
class Items : public Component, public ICustomService {
 public:
  // Registers a feature's own view.
  void Add(ItemBase& itemTemplate) { _templates.push_back(&itemTemplate); }

  ItemBase* GetTemplate(const IItemConfig* config) const;
  bool IsValid(const IItemConfig* config) const { return GetTemplate(config) != nullptr; }
  static bool CanShow(const IItemConfig* config);  // false if the service is missing

 protected:
  void Awake() override;
  void OnDestroy() override;

 private:
  friend struct ItemsType;
  std::vector<Ref<ItemBase>> _templates;
};

}  // namespace Zemlo
