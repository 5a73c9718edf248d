/*
 * Turns pointer events and raw touches into calls on the current camera controller, which is
 * looked up each time because it can change or be absent. Pointer events carry drags and double
 * taps, while Update watches for two touches. During a pinch, presses and drags are not forwarded.
 */
#include "parts/view/camera/CameraInputHandler.h"

#include "engine/base/Type.h"
#include "engine/controls/Input.h"
#include "engine/frame/Time.h"
#include "parts/view/camera/CameraTouchController.h"

namespace Parts {

TYPE(CameraInputHandler, Component) {
  Field("_doubleTapTimeThreshold", &CameraInputHandler::_doubleTapTimeThreshold);
  Field("_doubleTapPositionThreshold", &CameraInputHandler::_doubleTapPositionThreshold);
}

void CameraInputHandler::OnPointerDown(Pointer& pointer) {
  auto* camera = CameraTouchController::Instance();
  if (camera == nullptr || _isPinching) return;
  const bool isSecondTap = _potentialDoubleTap && Time::Now() - _lastTapTime <= _doubleTapTimeThreshold &&
                           Distance(pointer.Position, _lastTapPosition) <= _doubleTapPositionThreshold;
  if (isSecondTap) camera->HandleDoubleTapZoom();
  // A completed pair clears the flag, so a third quick tap starts a new pair instead of zooming
  // again.
  _potentialDoubleTap = !isSecondTap;
  _lastTapTime = Time::Now();
  _lastTapPosition = pointer.Position;
  camera->BeginDrag(pointer.Position);
}

void CameraInputHandler::OnPointerUp(Pointer&) {
  auto* camera = CameraTouchController::Instance();
  if (camera != nullptr && !_isPinching) camera->EndDrag();
}

void CameraInputHandler::OnBeginDrag(Pointer& pointer) {
  auto* camera = CameraTouchController::Instance();
  if (camera != nullptr && !_isPinching) camera->BeginDrag(pointer.Position);
}

void CameraInputHandler::OnDrag(Pointer& pointer) {
  // A press that moved can't be the first half of a double tap.
  _potentialDoubleTap = false;
  auto* camera = CameraTouchController::Instance();
  if (camera != nullptr && !_isPinching) camera->ContinueDrag(pointer.Position);
}

void CameraInputHandler::OnScroll(Pointer& pointer) {
  if (auto* camera = CameraTouchController::Instance()) camera->HandleScrollZoom(pointer.Wheel.Y);
}

void CameraInputHandler::Update() {
  const std::vector<Touch>& touches = Input::Touches();
  auto* camera = CameraTouchController::Instance();
  const bool hasTwoFingers = camera != nullptr && touches.size() == 2;
  if (hasTwoFingers) {
    const float distance = Distance(touches[0].Position, touches[1].Position);
    // The first frame with two fingers only records their distance; zooming then would compare it
    // with one left over from an earlier pinch.
    if (_isPinching) camera->HandlePinchZoom(_lastPinchDistance, distance);
    _lastPinchDistance = distance;
    _potentialDoubleTap = false;
  }
  // Set last, since the zoom above needs to know whether the previous frame was already a pinch.
  _isPinching = hasTwoFingers;
}

void CameraInputHandler::OnDisable() {
  _isPinching = false;
  _potentialDoubleTap = false;
}

}  // namespace Parts
