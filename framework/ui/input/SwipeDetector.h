#pragma once

#include "engine/controls/PointerHandlers.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Halvik {

// Turns a drag into one of four swipes.
class SwipeDetector : public Component, public IBeginDragHandler, public IDragHandler, public IEndDragHandler {
 public:
  void OnBeginDrag(Pointer& pointer) override;
  void OnDrag(Pointer&) override {}  // required to receive the begin and end events
  void OnEndDrag(Pointer& pointer) override;

 private:
  friend struct SwipeDetectorType;

  Event<> _onSwipeRight;
  Event<> _onSwipeLeft;
  Event<> _onSwipeTop;
  Event<> _onSwipeBottom;
  int _minDistance = 20;  // in screen pixels, along one axis

  Vector2 _start;
};

}  // namespace Halvik
