#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"
#include "framework/ui/camera/SceneCamera.h"

namespace Parts {

// Smoothly pans and zooms a camera. The movement bounds depend on the field of view.
class CameraTouchController : public Component {
 public:
  // Returns the most recently enabled controller, or null if it has been disabled.
  static CameraTouchController* Instance();

  // Zooming changes the field of view, in degrees; smaller values zoom in.
  void HandlePinchZoom(float prevDistance, float currentDistance);
  void HandleScrollZoom(float scrollDelta);
  void HandleDoubleTapZoom();

  // Dragging only works when zoomed in far enough.
  void BeginDrag(Vector2 position);
  void ContinueDrag(Vector2 position);
  void EndDrag() { _isDragging = false; }

 protected:
  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;
  void Update() override;

 private:
  friend struct CameraTouchControllerType;
  void SetTargetFOV(float degrees);
  float ShareOfFOV() const;  // 0 when fully zoomed in
  bool CanMove() const;

  float _minFOV = 30;
  float _maxFOV = 60;
  float _zoomSpeed = 0.5f;  // degrees per pixel of pinch distance
  float _zoomThresholdForMovement = 45;
  float _minMovementSpeed = 0.005f;  // world units per pixel when fully zoomed in
  float _maxMovementSpeed = 0.01f;
  float _verticalMovementRatio = 0.5f;  // fraction of vertical movement also applied to depth
  Vector3 _minFovMinBoundary{-5, -5, -5};
  Vector3 _minFovMaxBoundary{5, 5, 5};
  Vector3 _maxFovMinBoundary{-10, -10, -10};
  Vector3 _maxFovMaxBoundary{10, 10, 10};
  float _fovLerpSpeed = 10;
  float _positionLerpSpeed = 10;
  Ref<SceneCamera> _camera;  // defaults to the camera on this object

  Vector3 _targetPosition;
  float _targetFOV = 0;
  bool _isDragging = false;
  Vector2 _lastTouchPosition;
};

}  // namespace Parts
