/*
 * Turns pointer input into a start and an end callback for a stage. A press with button 0 sets the
 * hold flag, and lifting that button or leaving the button's area leads to Release, which ends the
 * hold. Before Setup, or after OnDestroy has emptied the callbacks, the progress check is false
 * and a press does nothing.
 */
#include "parts/dormant/clicker/view/components/ActionButtonBehaviour.h"

#include "engine/base/Type.h"
#include "engine/controls/Pointer.h"

namespace Parts::ClickerMiniGames {

TYPE(ActionButtonBehaviour, Selectable) {
  Event("_onStartEvent", &ActionButtonBehaviour::_onStartEvent);
  Event("_onEndEvent", &ActionButtonBehaviour::_onEndEvent);
}

void ActionButtonBehaviour::Setup(std::function<bool()> isInProgress, std::function<void()> clickStart,
                                  std::function<void()> clickEnd) {
  _isInProgress = std::move(isInProgress);
  _clickStart = std::move(clickStart);
  _clickEnd = std::move(clickEnd);
  // Release keeps the flag set when the stage is already over, which would block presses in the
  // next one.
  _isHolding = false;
}

void ActionButtonBehaviour::OnPointerDown(Pointer& pointer) {
  if (_isHolding || pointer.Button != 0 || !IsInteractable() || !IsInProgress()) return;
  Selectable::OnPointerDown(pointer);
  _isHolding = true;
  _clickStart();
  _onStartEvent.Invoke();
}

void ActionButtonBehaviour::OnPointerUp(Pointer& pointer) {
  Selectable::OnPointerUp(pointer);
  if (pointer.Button == 0) Release();
}

void ActionButtonBehaviour::OnPointerExit(Pointer& pointer) {
  Selectable::OnPointerExit(pointer);
  Release();
}

void ActionButtonBehaviour::Release() {
  if (!_isHolding || !IsInProgress()) return;
  _isHolding = false;
  const auto clickEnd = _clickEnd;  // the stage may end, and the next one replace the callback
  clickEnd();
  _onEndEvent.Invoke();
}

}  // namespace Parts::ClickerMiniGames
