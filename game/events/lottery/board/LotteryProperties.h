/*
 * Defines the chest states and the two properties that carry a slot's event id and state; a
 * changed state is also copied into a switch.
 */
#pragma once

#include <cstdint>

#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/shell/binding/Property.h"

namespace Zemlo {

enum class ChestState : std::int32_t { Closed = 0, InTransition = 1, Opened = 2 };

class LotteryEventIdProperty : public ComparedProperty<std::uint32_t> {};

class LotteryChestStateProperty : public ComparedProperty<ChestState> {
 protected:
  void OnValueChanged() override { _state = Value(); }

 private:
  friend struct LotteryChestStatePropertyType;

  EnumMultiSwitchProperty<ChestState> _state;
};

}  // namespace Zemlo
