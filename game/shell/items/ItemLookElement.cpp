/*
 * Runs the selection of picker entries and their mark for new items. Becoming selected, through
 * Setup or SetSelected, calls OnSelectedInternal, with which BasicItemLookElement marks its item
 * as seen in the player's inventory. Select does the same for a choice by the player and then
 * tells the owner through the callback, without changing the selected state itself. The new mark
 * is always read after that step, so it reflects what the selection has changed.
 */
#include "game/shell/items/ItemLookElement.h"

#include "framework/core/engine/SceneObjectExtensions.h"
#include "game/config/items/StaticItem.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerInventory.h"
#include "game/shell/items/ItemSlot.h"

namespace Zemlo {

TYPE(ItemLookElement, Component) {
  Field("_selectedSwitch", &ItemLookElement::_selectedSwitch).Optional();
  Field("_isNew", &ItemLookElement::_isNew).Optional();
  Field("_isActive", &ItemLookElement::_isActive).Optional();
  Handler("Select", &ItemLookElement::Select);
}
TYPE(BasicItemLookElement, ItemLookElement) {
  Field("_slot", &BasicItemLookElement::_slot);
}

void ItemLookElement::Setup(bool isSelected, bool isActive, std::function<void()> onSelected) {
  SetStateSafe(_selectedSwitch, isSelected);
  SetSelected(isSelected);
  SetStateSafe(_isActive, isActive);
  _onSelected = std::move(onSelected);
  // Comes after SetSelected, which may just have marked the item as seen.
  SetStateSafe(_isNew, IsNew());
}

void ItemLookElement::SetSelected(bool isSelected) {
  // Only the change from unselected to selected counts. Selecting again or deselecting just stores
  // the value.
  if (std::exchange(_isSelected, isSelected) != isSelected && isSelected) OnSelectedInternal();
}

// The owner of the picker decides whether the element becomes the selected one.
void ItemLookElement::Select() {
  OnSelectedInternal();
  SetStateSafe(_isNew, IsNew());
  // The copy keeps the function alive while it runs, even if the owner calls Setup from it and so
  // replaces _onSelected.
  if (const auto onSelected = _onSelected) onSelected();
}

void BasicItemLookElement::Setup(const std::shared_ptr<StaticItem>& item, bool isSelected,
                                 std::function<void()> onSelected, bool isActive) {
  // Without an item the config gets id 0, because the slot needs a config even for an entry that
  // is hidden.
  Setup(std::make_shared<ItemConfig>(item ? item->GetId() : 0, 1), item, isSelected, std::move(onSelected), isActive);
}

void BasicItemLookElement::Setup(const std::shared_ptr<ItemConfig>& itemConfig, const std::shared_ptr<StaticItem>& item,
                                 bool isSelected, std::function<void()> onSelected, bool isActive) {
  _itemConfig = itemConfig;
  // Must be set before the base class's Setup, which calls IsNew and perhaps OnSelectedInternal.
  // Both find the item through SkinId.
  Item = item;
  _slot->Setup(*itemConfig);
  ChangeActive(&Host(), item != nullptr);
  ItemLookElement::Setup(isSelected, isActive, std::move(onSelected));
}

std::uint64_t BasicItemLookElement::SkinId() const {
  return Item ? Item->GetId() : 0;
}

bool BasicItemLookElement::IsNew() const {
  const PlayerInventory* inventory = Inventory();
  return inventory != nullptr && inventory->IsItNewItem(SkinId());
}

void BasicItemLookElement::OnSelectedInternal() {
  PlayerInventory* inventory = Inventory();
  // What the player only asks for is still new when it arrives.
  if (inventory != nullptr && inventory->HasItem(SkinId())) inventory->MarkItemAsSeen(SkinId());
}

PlayerInventory* BasicItemLookElement::Inventory() {
  // Fetched anew for each call and null while no game is running, so callers have to check it.
  const Gameplay* gameplay = GameServices::Game();
  return gameplay == nullptr ? nullptr : gameplay->PlayerInventory.get();
}

}  // namespace Zemlo
