/*
 * Carries a state change from a caller or template handler to the concrete switch. SetStateSafe
 * drops repeats and limits the changes per frame, then ChangeState stores the number and passes
 * the old and new values to SetStateInternal. Awake takes the same path with the default state.
 */
#include "framework/ui/switches/MultiSwitch.h"

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/Services.h"

namespace Halvik {

TYPE(MultiSwitch, Component) {
  Handler("SetState", &MultiSwitch::Choose);
  Handler("SetOn", &MultiSwitch::SetOn);
  Handler("DEBUG_IncrementState", &MultiSwitch::DEBUG_IncrementState);
  Handler("DEBUG_DecrementState", &MultiSwitch::DEBUG_DecrementState);
}
TYPE(BasicMultiSwitch, MultiSwitch) {
  Field("_defaultValueOnAwake", &BasicMultiSwitch::_defaultValueOnAwake);
}

void MultiSwitch::SetStateSafe(int value, MultiSwitchAnimationMode animationMode) {
  // Repeats end here and do not count towards the limit.
  if (value == State()) return;
  const std::int32_t frame = Time::FrameCount();
  if (frame != _changeFrame) _changesInFrame = 0;
  _changeFrame = frame;
  // Counted before the change is applied, so changes that it triggers in turn count as well. The
  // eleventh in a frame is logged and dropped, and the state stays as it was.
  if (++_changesInFrame > MAX_UPDATE_PER_FRAME) {
    Services::Log()->Warning("max number of MultiSwitch updates reached. Switch name: " + Host().Name(), {ScenePath()});
    return;
  }
  ChangeState(value, animationMode);
}

void MultiSwitch::Step(int by) {
  // There are no bounds here: a step down from 0 gives -1, which means no state.
  Services::Log()->Info(Format("Setting state to: {0}", State() + by));
  SetStateSafe(State() + by);
}

void BasicMultiSwitch::Awake() {
  if (_defaultValueOnAwake != -1 && _state == -1) {
    SetStateSafe(_defaultValueOnAwake, MultiSwitchAnimationMode::ForceInstant);
  }
}

void BasicMultiSwitch::ChangeState(int value, MultiSwitchAnimationMode animationMode) {
  // Stored before the hook runs, so a listener that sets the same value again stops at the check
  // in SetStateSafe.
  const int before = std::exchange(_state, value);
  SetStateInternal(before, value, animationMode);
}

}  // namespace Halvik
