/*
 * Keeps a slot's state in step elsewhere in the scene: while it is enabled, a receiver listens for
 * state change events and takes over the state from those that carry its own slot id.
 */
#include "parts/dormant/homeroll/panels/SabotageSlot.h"

#include "engine/base/Enum.h"
#include "engine/base/Type.h"
#include "framework/core/ServiceLocator.h"

namespace Parts {

ENUM(SabotageSlotState, Hidden, Fail, Success, Empty, Block);

TYPE(SabotageSlot, Component) {
  Field("_state", &SabotageSlot::_state);
}
TYPE(SabotageSlotStateReceiver, Component) {
  Field("_slotId", &SabotageSlotStateReceiver::_slotId);
  Field("_state", &SabotageSlotStateReceiver::_state);
}

void SabotageSlotStateReceiver::OnEnable() {
  // Changes sent while this was disabled are not made up for, so it starts hidden and waits for
  // the next event.
  _state = SabotageSlotState::Hidden;
  if (Services::Initialized()) Services::Core()->EventsHub->Subscribe<SabotageSlotStateChangeEvent>(this);
}
void SabotageSlotStateReceiver::OnDisable() {
  if (Services::Initialized()) Services::Core()->EventsHub->Unsubscribe<SabotageSlotStateChangeEvent>(this);
}

void SabotageSlotStateReceiver::OnEvent(SabotageSlotStateChangeEvent& change) {
  if (change.SlotId == _slotId) _state = change.SlotState;
}

}  // namespace Parts
