/*
 * Shows a config with the view that Items has registered for it. A view that accepts the next
 * config is reused, otherwise it is replaced by a copy of the template. The view is set up first
 * and the spawner's own extensions after it, with the same config.
 */
#include "game/shell/items/ItemSpawner.h"

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/ResourceManager.h"

namespace Zemlo {

TYPE(ItemSpawner, Component) {
  Field("_itemExtensions", &ItemSpawner::_itemExtensions);
  Field("_itemParent", &ItemSpawner::_itemParent);
  Field("_fitInParent", &ItemSpawner::_fitInParent);
}

void ItemSpawner::Setup(const std::shared_ptr<IItemConfig>& config) {
  // Reset first, so that it stays false if no template is found.
  _hasLoadedReward = false;
  const auto* items = FindService<Items>();
  const ItemBase* itemTemplate = items == nullptr ? nullptr : items->GetTemplate(config.get());
  // Also has to catch a null config, which is dereferenced from here on.
  if (itemTemplate == nullptr) {
    TryDestroyItems();
    return;
  }
  if (!_instantiatedItem || !_instantiatedItem->IsValid(*config)) Instantiate(*itemTemplate);
  if (_fitInParent) FitInParent();
  _instantiatedItem->Setup(*config);
  _instantiatedItem->Host().Rect().SetLocalPosition({});
  for (const Ref<ItemExtension>& extension : _itemExtensions) {
    if (extension) extension->Setup(*config);
  }
  _hasLoadedReward = true;
}

void ItemSpawner::Instantiate(const ItemBase& itemTemplate) {
  // Has to come before the new view is created, as it removes all children of the parent.
  TryDestroyItems();
  _instantiatedItem = &ResourceManager::Instantiate(itemTemplate, _itemParent.Get());
}

void ItemSpawner::FitInParent() const {
  _itemParent->Rect().SetScale(1);
  RectTransform& item = _instantiatedItem->Host().Rect();
  item.SetPivot(_itemParent->Rect().Pivot());
  // Anchors in opposite corners and a size delta of zero make the item exactly as large as its
  // parent.
  item.SetAnchors({0, 0}, {1, 1});
  item.SetAnchoredPosition({});
  item.SetSizeDelta({});
}

void ItemSpawner::TryDestroyItems() {
  // Dropped at once, so that the next Setup does not reuse a view that is about to be destroyed.
  _instantiatedItem = nullptr;
  for (const auto& child : _itemParent->Children()) {
    ChangeActive(child.get(), false);  // destruction is deferred, so it would be drawn once more
    ResourceManager::Destroy(*child);
  }
}

}  // namespace Zemlo
