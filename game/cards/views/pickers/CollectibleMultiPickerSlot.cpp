/*
 * Shows one card with its selected amount and reports requested changes through a callback. The
 * slot never alters the amount itself: Change only passes on the wanted value, and the display
 * follows when Setup is called again.
 */
#include "game/cards/views/pickers/CollectibleMultiPickerSlot.h"

#include <algorithm>

#include "framework/ui/base/TextSetter.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/cards/views/card/CollectibleBehaviour.h"

namespace Zemlo {

TYPE(CollectibleMultiPickerSlot, Component) {
  Field("_canDecrement", &CollectibleMultiPickerSlot::_canDecrement);
  Field("_canIncrement", &CollectibleMultiPickerSlot::_canIncrement);
  Field("_anySelected", &CollectibleMultiPickerSlot::_anySelected);
  Field("_availableAmount", &CollectibleMultiPickerSlot::_availableAmount);
  Field("_collectibleBehaviour", &CollectibleMultiPickerSlot::_collectibleBehaviour);
  Handler("Increment", &CollectibleMultiPickerSlot::Increment);
  Handler("Decrement", &CollectibleMultiPickerSlot::Decrement);
}

void CollectibleMultiPickerSlot::Setup(std::uint64_t cardId, int selectedAmount, AmountChange amountChange) {
  _cardId = cardId;
  _selectedAmount = selectedAmount;
  _amountChange = std::move(amountChange);
  // One copy is held back, so 4 copies allow 3. With no copies the difference is -1 and becomes 0,
  // and the upper bound keeps the cast to int from overflowing.
  _maxAmount = static_cast<int>(
      std::clamp<std::int64_t>(PlayerItemsExtensions::GetAmount(cardId) - 1, 0, std::numeric_limits<int>::max()));
  _canDecrement = selectedAmount != 0;
  _canIncrement = selectedAmount < _maxAmount;
  _anySelected = selectedAmount > 0;
  _availableAmount->SetText(selectedAmount, _maxAmount);
  CollectibleBehaviour::CollectibleConfig card(cardId, 1);
  _collectibleBehaviour->Setup(card);
}

void CollectibleMultiPickerSlot::Change(int by) {
  // A step past either end reports the bound again: at 3 of 3, an increment passes 3.
  if (_amountChange) _amountChange(_cardId, std::clamp(_selectedAmount + by, 0, _maxAmount));
}

}  // namespace Zemlo
