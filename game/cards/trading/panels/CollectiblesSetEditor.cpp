/*
 * Lets the player fill a row of slots with spare cards from a picker. The item set holds the
 * truth: picks and clicks on slots change the set, and its change event then redraws the slot and
 * moves the active one. The active slot is where the next picked card goes, and it is null when
 * there is no empty slot. Setup must run before the picker can change anything, and it builds the
 * preview before the picker, which takes its limit from the number of slots.
 */
#include "game/cards/trading/panels/CollectiblesSetEditor.h"

#include <algorithm>

#include "framework/ui/base/WhileAlive.h"
#include "game/cards/core/locks/CollectibleLocks.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/cards/views/card/CollectibleBehaviour.h"
#include "game/cards/views/pickers/CollectiblesDataProviders.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/flow/GameServices.h"
#include "game/shell/items/ItemLookElement.h"
#include "game/shell/items/ItemSlot.h"

namespace Zemlo {

TYPE(CollectiblesSetEditorSlot, Component) {
  Field("_itemSlot", &CollectiblesSetEditorSlot::_itemSlot);
  Field("_isEmptySwitch", &CollectiblesSetEditorSlot::_isEmptySwitch);
  Field("_isSelectedSwitch", &CollectiblesSetEditorSlot::_isSelectedSwitch);
  Handler("OnButtonClicked", &CollectiblesSetEditorSlot::OnButtonClicked);
}
TYPE(CollectiblesSetEditor, Component) {
  Field("_collectiblesPicker", &CollectiblesSetEditor::_collectiblesPicker);
  Field("_selectedCollectiblesPreview", &CollectiblesSetEditor::_selectedCollectiblesPreview)
      .ListOf<CollectiblesSetEditorSlot>();
  Field("_notAllowedTranslationTag", &CollectiblesSetEditor::_notAllowedTranslationTag);
}

// A slot.

void CollectiblesSetEditorSlot::Setup(const ItemSlotData& itemSlotData, OnButtonClickedAction onButtonClickedAction) {
  _onButtonClickedAction = std::move(onButtonClickedAction);
  SetupUI(itemSlotData);
  SetSelected(false);
}

// Leaves the selection mark alone, so the editor can redraw a changed slot without affecting which
// one is active. Setup clears the mark as well.
void CollectiblesSetEditorSlot::SetupUI(const ItemSlotData& itemSlotData) {
  _data = itemSlotData;
  _isEmptySwitch->SetState(_data.IsEmpty());
  // An empty slot has no item id to read, so the item view is left as it was and only the switch
  // changes.
  if (_data.IsEmpty()) return;
  ItemConfig card(*_data.ItemId, 1);
  _itemSlot->Setup(card);
}

void CollectiblesSetEditorSlot::SetSelected(bool isSelected) {
  _selected = isSelected;
  _isSelectedSwitch->SetState(isSelected);
}

void CollectiblesSetEditorSlot::OnButtonClicked() {
  if (_onButtonClickedAction) _onButtonClickedAction(*this);
}

// The editor.

void CollectiblesSetEditor::OnEnable() {
  // This subscription follows the enabled state of the editor, while the one to the item set is
  // made and replaced in Setup.
  _collectiblesPicker->SelectedStateChangedEvent().Subscribe(this,
                                                             &CollectiblesSetEditor::OnPickerSelectedStateChangedEvent);
}

void CollectiblesSetEditor::OnDisable() {
  _collectiblesPicker->SelectedStateChangedEvent().Unsubscribe(
      this, &CollectiblesSetEditor::OnPickerSelectedStateChangedEvent);
}

void CollectiblesSetEditor::Setup(std::shared_ptr<ItemsSet> selectedData, AllowedCollectibles allowedCollectibles) {
  // Without this, changes to the previous set would still redraw the slots that now show the new
  // one.
  if (_selectedData) _selectedData->SetDataChanged.Unsubscribe(this, &CollectiblesSetEditor::OnItemsSetDataChanged);
  _selectedData = std::move(selectedData);
  _allowedCollectibles = std::move(allowedCollectibles);
  _selectedData->SetDataChanged.Subscribe(this, &CollectiblesSetEditor::OnItemsSetDataChanged);
  SetupPreview();
  SetupPicker();
}

void CollectiblesSetEditor::SetupPreview() {
  const auto& slots = _selectedData->SelectedItemsData();
  // Cleared before the rebuild, which adds the slots in the order of the set's data. Later code
  // uses an item's Index as the position in this list, so the two orders must agree.
  _spawnedSlots.clear();
  _selectedCollectiblesPreview->RebuildSlots<CollectiblesSetEditorSlot>(slots, [&](CollectiblesSetEditorSlot& slot,
                                                                                   const auto& item) {
    slot.Setup(item, WhileAlive(this, [this](CollectiblesSetEditorSlot& clicked) { OnPreviewSlotClicked(clicked); }));
    _spawnedSlots.emplace_back(&slot);
  });
  // Each slot's Setup has cleared its mark. If a slot object were reused and still recorded as
  // active, SetActiveSlot would return early and leave it unmarked.
  _activeSlot = nullptr;
  SetActiveSlot(FindNextActiveSlot());
}

void CollectiblesSetEditor::SetupPicker() {
  _collectiblesPicker->Setup<BasicItemLookElement>(
      std::make_shared<SendableDuplicatesDataProvider>(),
      [this](const auto& data, BasicItemLookElement& element, const auto& onSelected) {
        OnUpdateViewElement(data, element, onSelected);
      },
      [this](std::uint64_t id, bool oldState, bool newState) {
        return CanChangeSelectionState(id, oldState, newState);
      },
      SelectedItems(), static_cast<int>(_spawnedSlots.size()));
}

// Builds the picker's selection from the set. Empty slots and cards that are not in the static
// data are left out.
SingleSelectItemsPicker::Items CollectiblesSetEditor::SelectedItems() const {
  SingleSelectItemsPicker::Items items;
  for (const ItemSlotData& slot : _selectedData->SelectedItemsData()) {
    const auto card = slot.IsEmpty() ? nullptr : FindStaticItem(*slot.ItemId);
    if (card) items.emplace_back(card, true);
  }
  return items;
}

void CollectiblesSetEditor::OnUpdateViewElement(const PickerSlot& slotData, BasicItemLookElement& viewElement,
                                                const SingleSelectItemsPicker::OnStateChanged& onSelected) const {
  const std::uint64_t id = slotData.Id();
  std::shared_ptr<ICollectibleLock> lock;
  // The lock only shows that the card is not allowed; CanChangeSelectionState is what refuses the
  // selection.
  if (!IsAllowed(id)) lock = std::make_shared<GenericCollectibleLock>(_notAllowedTranslationTag);
  viewElement.Setup(
      std::make_shared<CollectibleBehaviour::CollectibleConfig>(id, PlayerItemsExtensions::GetAmount(id), lock),
      slotData.GetDataAs<StaticItem>(), slotData.State,
      [id, onSelected, isSelected = slotData.State] { onSelected(id, !isSelected); },
      /*isActive=*/false);
}

bool CollectiblesSetEditor::CanChangeSelectionState(std::uint64_t id, bool /*oldState*/, bool newState) const {
  // Deselecting is always possible. Selecting needs an allowed card and an active slot, so when
  // all slots are filled nothing more can be picked until one is emptied.
  return !newState || (_activeSlot && IsAllowed(id));
}

void CollectiblesSetEditor::OnPickerSelectedStateChangedEvent(const PickerSlot& entry) {
  // The picker is subscribed to in OnEnable, which may come before Setup has supplied a set.
  if (!_selectedData) return;
  if (entry.State) {
    // The card goes into the active slot, not simply at the end of the row.
    if (_activeSlot) _selectedData->AddItem(entry.Id(), _activeSlot->Data().Index);
    return;
  }
  // The picker knows only the card, so the slot that holds it is searched for to get the index to
  // remove.
  const auto holder =
      std::ranges::find_if(_spawnedSlots, [&](const auto& slot) { return slot->Data().ItemId == entry.Id(); });
  if (holder != _spawnedSlots.end()) _selectedData->RemoveItem((*holder)->Data().Index);
}

void CollectiblesSetEditor::OnPreviewSlotClicked(CollectiblesSetEditorSlot& slot) {
  if (slot.Data().IsEmpty()) {
    SetActiveSlot(&slot);
    return;
  }
  _selectedData->RemoveItem(slot.Data().Index);
  // The selection is read back from the set, so the card has to be removed first or the picker
  // would keep it selected.
  _collectiblesPicker->UpdateSelection(SelectedItems());
}

void CollectiblesSetEditor::OnItemsSetDataChanged(const ItemSlotData& changed) {
  if (changed.Index < 0 || changed.Index >= std::ssize(_spawnedSlots)) return;
  CollectiblesSetEditorSlot* slot = _spawnedSlots[static_cast<std::size_t>(changed.Index)].Get();
  // The slot must take the new data before the search below, which would otherwise still find it
  // empty and choose it again.
  slot->SetupUI(changed);
  if (changed.IsEmpty()) {
    // A slot that has just been emptied becomes the active one, so the next pick replaces the
    // removed card. Filling the active slot moves on instead: with slot 0 filled and slots 1 and 2
    // empty, a card put into slot 1 makes slot 2 active.
    SetActiveSlot(slot);
  } else if (slot == _activeSlot.Get()) {
    SetActiveSlot(FindNextActiveSlot());
  }
}

// Searches from the start of the row, not from the current slot, so a gap further left is filled
// first. Returns null when the row is full.
CollectiblesSetEditorSlot* CollectiblesSetEditor::FindNextActiveSlot() const {
  const auto empty = std::ranges::find_if(_spawnedSlots, [](const auto& slot) { return slot->Data().IsEmpty(); });
  return empty == _spawnedSlots.end() ? nullptr : empty->Get();
}

// Keeps at most one slot marked by clearing the old mark before setting the new one. Null leaves
// no slot active, which blocks further picks.
void CollectiblesSetEditor::SetActiveSlot(CollectiblesSetEditorSlot* slot) {
  if (slot == _activeSlot.Get()) return;
  if (_activeSlot) _activeSlot->SetSelected(false);
  _activeSlot = slot;
  if (slot != nullptr) slot->SetSelected(true);
}

}  // namespace Zemlo
