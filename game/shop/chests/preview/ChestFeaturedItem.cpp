/*
 * Shows one advertised item and reports taps. A tap does not change the mark here: the owner
 * decides and calls ChangeSelectedState.
 */
#include "game/shop/chests/preview/ChestFeaturedItem.h"

#include "engine/scene/SceneObject.h"
#include "game/config/items/StaticItem.h"
#include "game/shell/items/ItemSlot.h"

namespace Zemlo {

TYPE(ChestFeaturedItem, Component) {
  Field("_selected", &ChestFeaturedItem::_selected);
  Field("_slot", &ChestFeaturedItem::_slot);
  Handler("Select", &ChestFeaturedItem::Select);
}

void ChestFeaturedItem::Setup(std::shared_ptr<StaticItem> item, bool isSelected,
                              std::function<void(ChestFeaturedItem&)> onSelected) {
  // Both are replaced before the null check, so a hidden cell keeps nothing from its previous use.
  Item = std::move(item);
  _onSelected = std::move(onSelected);
  Host().SetActive(Item != nullptr);
  if (!Item) return;
  ItemConfig config(Item->Key, 1);
  _slot->Setup(config);
  ChangeSelectedState(isSelected);
}

void ChestFeaturedItem::Select() {
  if (_onSelected) _onSelected(*this);
}

}  // namespace Zemlo
