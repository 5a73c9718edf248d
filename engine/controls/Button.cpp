/*
 * Turns pointer events into clicks and long presses. LongPressButton starts a timed sequence on
 * pointer down and stops it when the pointer lifts or leaves, so only an uninterrupted hold
 * completes Wait. _isHandled then tells OnPointerClick to drop the click that follows.
 */
#include "engine/controls/Button.h"

#include "engine/base/Type.h"
#include "engine/controls/Pointer.h"
#include "engine/frame/Time.h"
#include "engine/sound/AudioRuntime.h"

namespace Engine {

TYPE(Button, Selectable) {
  Field("clickSound", &Button::_clickSound);
  Event("onClick", &Button::Clicked);
  Handler("Press", &Button::Press);
}
TYPE(LongPressButton, Button) {
  Field("longPressDuration", &LongPressButton::_longPressDuration);
  Event("onLongPress", &LongPressButton::LongPressed);
}

void Button::Press() {
  if (!IsRunning() || !IsInteractable()) return;
  AudioRuntime::Play(_clickSound);
  Clicked.Invoke();
}
void Button::OnPointerClick(Pointer& pointer) {
  // With two fingers there may be two clicks in one frame. What the first one starts can block input only later.
  if (pointer.Button == 0 && std::exchange(_clickedFrame, Time::FrameCount()) != Time::FrameCount()) Press();
}

void LongPressButton::OnPointerDown(Pointer& pointer) {
  Button::OnPointerDown(pointer);
  if (pointer.Button != 0) return;
  _isHandled = false;
  // A second press during the wait restarts it, so that two sequences never run towards the same
  // event.
  StopSequence(_waiting);
  if (pointer.MayClick && IsInteractable()) _waiting = StartSequence(Wait());
}
void LongPressButton::OnPointerUp(Pointer& pointer) {
  Button::OnPointerUp(pointer);
  StopSequence(_waiting);
}
void LongPressButton::OnPointerExit(Pointer& pointer) {
  Button::OnPointerExit(pointer);
  StopSequence(_waiting);
}
void LongPressButton::OnPointerClick(Pointer& pointer) {
  if (!_isHandled) Button::OnPointerClick(pointer);
}

Sequence LongPressButton::Wait() {
  co_await RealSeconds(_longPressDuration);
  // Set before the test, so the release after a full hold does not click even if LongPressed could
  // not be raised.
  _isHandled = true;
  if (IsRunning() && IsInteractable()) LongPressed.Invoke();
}

}  // namespace Engine
