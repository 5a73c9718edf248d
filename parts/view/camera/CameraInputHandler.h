/*
 * Holds the state that tells taps, drags and pinches apart between events. The pointer handlers
 * record the last press, and Update records the pinch, which blocks presses and drags while it
 * lasts.
 */
#pragma once

#include "engine/controls/Pointer.h"
#include "engine/controls/PointerHandlers.h"
#include "engine/scene/Component.h"

namespace Parts {

// Forwards drags, double taps, pinches and mouse wheel input from a touch area to the camera.
class CameraInputHandler : public Component,
                           public IPointerDownHandler,
                           public IPointerUpHandler,
                           public IBeginDragHandler,
                           public IDragHandler,
                           public IEndDragHandler,
                           public IScrollHandler {
 public:
  void OnPointerDown(Pointer& pointer) override;
  void OnPointerUp(Pointer& pointer) override;
  void OnBeginDrag(Pointer& pointer) override;
  void OnDrag(Pointer& pointer) override;
  // Both events only clear the camera's drag flag, so getting the two for one gesture changes
  // nothing.
  void OnEndDrag(Pointer& pointer) override { OnPointerUp(pointer); }
  void OnScroll(Pointer& pointer) override;

 protected:
  void Update() override;
  void OnDisable() override;

 private:
  friend struct CameraInputHandlerType;

  float _doubleTapTimeThreshold = 0.3f;    // seconds
  float _doubleTapPositionThreshold = 50;  // pixels

  bool _isPinching = false;
  float _lastPinchDistance = 0;
  // True after a press that may be the first of two; the time and position below are compared only
  // then.
  bool _potentialDoubleTap = false;
  double _lastTapTime = 0;
  Vector2 _lastTapPosition;
};

}  // namespace Parts
