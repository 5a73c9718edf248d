#pragma once

#include <cstdint>
#include <functional>

#include "framework/ui/switches/MultiSwitchProperty.h"

namespace Halvik {
class TextSetter;
}

namespace Zemlo {

class CollectibleBehaviour;

// A card in a picker, with the number of copies that the player gives up. The first copy stays in the album.
class CollectibleMultiPickerSlot : public Component {
 public:
  using AmountChange = std::function<void(std::uint64_t cardId, int amount)>;

  void Setup(std::uint64_t cardId, int selectedAmount, AmountChange amountChange);

 private:
  friend struct CollectibleMultiPickerSlotType;

  void Increment() { Change(1); }
  void Decrement() { Change(-1); }
  void Change(int by);

  BoolMultiSwitchProperty _canDecrement;
  BoolMultiSwitchProperty _canIncrement;
  BoolMultiSwitchProperty _anySelected;
  Ref<TextSetter> _availableAmount;  // {0}: selected, {1}: most
  Ref<CollectibleBehaviour> _collectibleBehaviour;

  std::uint64_t _cardId = 0;
  int _selectedAmount = 0;
  int _maxAmount = 0;
  AmountChange _amountChange;
};

}  // namespace Zemlo
