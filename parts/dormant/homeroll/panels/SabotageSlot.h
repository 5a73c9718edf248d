#pragma once

#include <cstdint>

#include "framework/core/IEventData.h"
#include "framework/core/IEventListener.h"
#include "framework/ui/switches/MultiSwitchProperty.h"

namespace Parts {

enum class SabotageSlotState {
  Hidden = 0,
  Fail = 1,     // chosen, and blocked by a shield
  Success = 2,  // chosen, and hit
  Empty = 3,
  Block = 4,  // a shield was behind it
};

// A target of the sabotage panel.
class SabotageSlot : public Component {
 public:
  void ShowSelected(bool success) { _state = success ? SabotageSlotState::Success : SabotageSlotState::Fail; }
  void Reveal(bool hasBlock) { _state = hasBlock ? SabotageSlotState::Block : SabotageSlotState::Empty; }
  SabotageSlotState GetState() const { return _state; }

 protected:
  void OnEnable() override { _state = SabotageSlotState::Hidden; }

 private:
  friend struct SabotageSlotType;
  EnumMultiSwitchProperty<SabotageSlotState> _state;
};

struct SabotageSlotStateChangeEvent : IEventData {
  SabotageSlotStateChangeEvent(std::int32_t slotId, SabotageSlotState slotState)
      : SlotId(slotId), SlotState(slotState) {}
  const std::int32_t SlotId;  // from 1
  const SabotageSlotState SlotState;
};

// Shows the state of a slot elsewhere in the scene.
class SabotageSlotStateReceiver : public Component, public IEventListener<SabotageSlotStateChangeEvent> {
 public:
  void OnEvent(SabotageSlotStateChangeEvent& change) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct SabotageSlotStateReceiverType;

  std::int32_t _slotId = 0;
  EnumMultiSwitchProperty<SabotageSlotState> _state;
};

}  // namespace Parts
