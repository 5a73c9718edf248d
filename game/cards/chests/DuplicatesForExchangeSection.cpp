/*
 * Wraps a card picker with a switch that decides whether its selection counts, and reports changes
 * to the owner through a callback. Setup resets the section and connects the picker; both a
 * changed selection and a toggle then pass through OnSelectionChanged. UpdateSelection sets the
 * selection from outside and does not call the owner itself.
 */
#include "game/cards/chests/DuplicatesForExchangeSection.h"

#include "game/cards/views/pickers/CollectibleMultiPickerSlot.h"
#include "game/config/items/StaticItem.h"

namespace Zemlo {

TYPE(DuplicatesForExchangeSection, Component) {
  Field("_itemPicker", &DuplicatesForExchangeSection::_itemPicker);
  Field("_isActive", &DuplicatesForExchangeSection::_isActive);
  Field("_startActive", &DuplicatesForExchangeSection::_startActive);
  Field("_anySelected", &DuplicatesForExchangeSection::_anySelected);
  Handler("ToggleSection", &DuplicatesForExchangeSection::ToggleSection);
}

void DuplicatesForExchangeSection::Setup(std::shared_ptr<IItemsPickerDataProvider> dataProvider,
                                         MultiSelectItemsPicker::CanApplyNewState canApplyNewState,
                                         std::function<void()> onPickerSelectionChanged,
                                         std::function<bool()> canToggleSection) {
  _isActive = _startActive;
  _anySelected = false;
  _onPickerSelectionChanged = std::move(onPickerSelectionChanged);
  _canToggleSection = std::move(canToggleSection);
  _cardIds.clear();
  // The ids must be read before the provider is moved into the picker below.
  for (const auto& card : dataProvider->GetData()) _cardIds.push_back(card->GetId());
  // Removed first, so that a repeated Setup does not report a change twice.
  _itemPicker->SelectedStateChangedEvent().Unsubscribe(this, &DuplicatesForExchangeSection::OnSelectionChanged);
  _itemPicker->SelectedStateChangedEvent().Subscribe(this, &DuplicatesForExchangeSection::OnSelectionChanged);
  _itemPicker->Setup<CollectibleMultiPickerSlot>(
      std::move(dataProvider),
      [](const auto& data, CollectibleMultiPickerSlot& slot, const auto& onStateChanged) {
        slot.Setup(data.Id(), data.State, onStateChanged);
      },
      std::move(canApplyNewState));
}

std::int64_t DuplicatesForExchangeSection::PointsOf(const Items& slots) {
  std::int64_t stars = 0;
  for (const auto& slot : slots) {
    const auto card = slot.GetDataAs<StaticItem>();
    // 3 copies of quality 4 and 1 of quality 5 make 3 * 4 + 5 = 17 stars. Slots without a
    // StaticItem add nothing.
    if (card) stars += std::int64_t{card->Quality} * slot.State;
  }
  return stars;
}

void DuplicatesForExchangeSection::UpdateSelection(const Items& slots) {
  _itemPicker->UpdateSelection(slots);
  // SelectedItems is empty while the section is off, so this stays false even if the picker holds
  // a selection.
  _anySelected = !SelectedItems().empty();
}

void DuplicatesForExchangeSection::OnSelectionChanged() {
  _anySelected = !SelectedItems().empty();
  if (_onPickerSelectionChanged) _onPickerSelectionChanged();
}

void DuplicatesForExchangeSection::ToggleSection() {
  if (_canToggleSection && !_canToggleSection()) return;
  _isActive = !_isActive;
  // The picker's selection is the same, but whether it counts has changed, so the owner's total
  // must follow.
  OnSelectionChanged();
}

}  // namespace Zemlo
