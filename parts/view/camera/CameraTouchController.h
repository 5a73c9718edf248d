#pragma once

#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

namespace Parts {

class SceneCamera;

// Eases a camera to where the player wants it, within bounds that are wider the more it shows.
class CameraTouchController : public Component {
 public:
  // The one that was enabled last; none when that is off.
  static CameraTouchController* Instance();

  // Fields of view are degrees: a smaller one shows less, and larger.
  void HandlePinchZoom(float prevDistance, float currentDistance);
  void HandleScrollZoom(float scrollDelta);
  void HandleDoubleTapZoom();

  // The scene follows the finger, once it is close enough.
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
  float ShareOfFOV() const;  // 0: closest
  bool CanMove() const;

  float _minFOV = 30;
  float _maxFOV = 60;
  float _zoomSpeed = 0.5f;  // degrees for a pixel between two fingers
  float _zoomThresholdForMovement = 45;
  float _minMovementSpeed = 0.005f;  // units of the world for a pixel, at the closest
  float _maxMovementSpeed = 0.01f;
  float _verticalMovementRatio = 0.5f;  // how much of the way up goes into the distance too
  Vector3 _minFovMinBoundary{-5, -5, -5};
  Vector3 _minFovMaxBoundary{5, 5, 5};
  Vector3 _maxFovMinBoundary{-10, -10, -10};
  Vector3 _maxFovMaxBoundary{10, 10, 10};
  float _fovLerpSpeed = 10;
  float _positionLerpSpeed = 10;
  Ref<SceneCamera> _camera;  // none: that of its own object

  Vector3 _targetPosition;
  float _targetFOV = 0;
  bool _isDragging = false;
  Vector2 _lastTouchPosition;
};

}  // namespace Parts
