/*
 * Moves a camera toward a target position and a target field of view. Input calls change only the
 * targets and the drag state; Update then brings the camera closer each frame and keeps the
 * position target within bounds that depend on the current zoom. Awake must run first, since it
 * finds the camera and starts both targets from it.
 */
#include "parts/view/camera/CameraTouchController.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"

namespace Parts {

TYPE(CameraTouchController, Component) {
  Field("_minFOV", &CameraTouchController::_minFOV);
  Field("_maxFOV", &CameraTouchController::_maxFOV);
  Field("_zoomSpeed", &CameraTouchController::_zoomSpeed);
  Field("_zoomThresholdForMovement", &CameraTouchController::_zoomThresholdForMovement);
  Field("_minMovementSpeed", &CameraTouchController::_minMovementSpeed);
  Field("_maxMovementSpeed", &CameraTouchController::_maxMovementSpeed);
  Field("_verticalMovementRatio", &CameraTouchController::_verticalMovementRatio);
  Field("_minFovMinBoundary", &CameraTouchController::_minFovMinBoundary);
  Field("_minFovMaxBoundary", &CameraTouchController::_minFovMaxBoundary);
  Field("_maxFovMinBoundary", &CameraTouchController::_maxFovMinBoundary);
  Field("_maxFovMaxBoundary", &CameraTouchController::_maxFovMaxBoundary);
  Field("_fovLerpSpeed", &CameraTouchController::_fovLerpSpeed);
  Field("_positionLerpSpeed", &CameraTouchController::_positionLerpSpeed);
  Field("_camera", &CameraTouchController::_camera).OrOnSameObject();
}

namespace {

Ref<CameraTouchController>& Current() {
  static Ref<CameraTouchController> current;
  return current;
}

Vector3 Within(Vector3 point, Vector3 low, Vector3 high) {
  const auto clamp = [](float value, float from, float to) { return value < from ? from : std::min(value, to); };
  return {clamp(point.X, low.X, high.X), clamp(point.Y, low.Y, high.Y), clamp(point.Z, low.Z, high.Z)};
}

// Limited to 1 so that a slow frame can't overshoot: at speed 10, a 0.016 s frame covers 0.16 of
// the remaining way and a 0.2 s frame all of it.
float ShareOfWay(float speed) {
  return std::clamp(Time::DeltaTime() * speed, 0.f, 1.f);
}

}  // namespace

CameraTouchController* CameraTouchController::Instance() {
  return Current().Get();
}

void CameraTouchController::Awake() {
  if (!_camera) _camera = Host().GetComponent<SceneCamera>();
  _targetPosition = _camera->Position();
  _targetFOV = _camera->FieldOfView();
}
void CameraTouchController::OnEnable() {
  Current() = this;
}
void CameraTouchController::OnDisable() {
  // A newer controller may have taken over already, and it must stay current.
  if (Current() == this) Current() = nullptr;
}

void CameraTouchController::SetTargetFOV(float degrees) {
  _targetFOV = std::max(_minFOV, std::min(degrees, _maxFOV));
}
void CameraTouchController::HandlePinchZoom(float prevDistance, float currentDistance) {
  // Spreading the fingers from 200 to 240 pixels at speed 0.5 lowers the target by 20 degrees.
  SetTargetFOV(_targetFOV + (prevDistance - currentDistance) * _zoomSpeed);
}
void CameraTouchController::HandleScrollZoom(float scrollDelta) {
  constexpr float DegreesForALine = 5;
  SetTargetFOV(_targetFOV - scrollDelta * DegreesForALine);
}
void CameraTouchController::HandleDoubleTapZoom() {
  const bool isClose = _camera->FieldOfView() < (_minFOV + _maxFOV) / 2;
  _targetFOV = isClose ? _maxFOV : _minFOV;
  // Applies the bounds of the closest zoom at once, so the camera heads straight for a place that
  // is still valid when the zoom ends. With the default bounds, X = 8 becomes 5.
  if (!isClose) _targetPosition = Within(_targetPosition, _minFovMinBoundary, _minFovMaxBoundary);
}

bool CameraTouchController::CanMove() const {
  return _camera->FieldOfView() < _zoomThresholdForMovement;
}
float CameraTouchController::ShareOfFOV() const {
  if (_maxFOV <= _minFOV) return 0;
  return std::clamp((_camera->FieldOfView() - _minFOV) / (_maxFOV - _minFOV), 0.f, 1.f);
}

void CameraTouchController::BeginDrag(Vector2 position) {
  if (!CanMove()) return;
  _isDragging = true;
  _lastTouchPosition = position;
}
void CameraTouchController::ContinueDrag(Vector2 position) {
  if (!_isDragging || !CanMove()) return;
  const float speed = _minMovementSpeed + (_maxMovementSpeed - _minMovementSpeed) * ShareOfFOV();
  const Vector2 way = (position - _lastTouchPosition) * speed;
  // The camera moves against the finger so that the scene follows it. At 45 degrees the default
  // speed is 0.0075, so a vertical move of 100 pixels shifts Y by 0.75 and Z by 0.375.
  _targetPosition -= Vector3(way.X, way.Y, way.Y * _verticalMovementRatio);
  _lastTouchPosition = position;
}

void CameraTouchController::Update() {
  _camera->SetFieldOfView(_camera->FieldOfView() + (_targetFOV - _camera->FieldOfView()) * ShareOfWay(_fovLerpSpeed));
  // Read after the zoom step so that the bounds fit this frame's field of view. Limiting the
  // target itself keeps a drag past the edge from piling up distance that would have to be dragged
  // back.
  const float share = ShareOfFOV();
  _targetPosition = Within(_targetPosition, Lerp(_minFovMinBoundary, _maxFovMinBoundary, share),
                           Lerp(_minFovMaxBoundary, _maxFovMaxBoundary, share));
  _camera->SetPosition(Lerp(_camera->Position(), _targetPosition, ShareOfWay(_positionLerpSpeed)));
}

}  // namespace Parts
