/*
 * Two small timers bound to their object: a press starts a coroutine that raises an event unless
 * the release stops it first, and a frame counter switches its object off.
 */
#include "framework/ui/widgets/TimedActions.h"

#include "engine/base/Type.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"

namespace Halvik {

TYPE(ExecuteWhenHolding, Component) {
  Event("_onExecute", &ExecuteWhenHolding::_onExecute);
  Field("_openDelaySec", &ExecuteWhenHolding::_openDelaySec);
}
TYPE(CloseWithDelay, Component) {
  Field("_delaySeconds", &CloseWithDelay::_delaySeconds);
  Field("_useUnscaledTime", &CloseWithDelay::_useUnscaledTime);
}

void ExecuteWhenHolding::OnPointerDown(Pointer& /*pointer*/) {
  // A second press without a release starts the wait again instead of running two holds side by
  // side.
  StopSequence(_hold);
  _hold = StartSequence(Hold());
}
void ExecuteWhenHolding::OnPointerUp(Pointer& /*pointer*/) {
  StopSequence(_hold);
}
Sequence ExecuteWhenHolding::Hold() {
  co_await RealSeconds(_openDelaySec);
  if (IsRunning()) _onExecute.Invoke();
}

void CloseWithDelay::Update() {
  _timer += _useUnscaledTime ? Time::UnscaledDeltaTime() : Time::DeltaTime();
  // OnEnable sets the timer back to 0, so an object that is shown again gets its full delay.
  if (_timer >= _delaySeconds) Host().SetActive(false);
}

}  // namespace Halvik
