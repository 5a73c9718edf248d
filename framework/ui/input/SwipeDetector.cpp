/*
 * Compares the pointer's position at the start of a drag with the one at its end and raises at
 * most one of four events, for the axis with the larger movement.
 */
#include "framework/ui/input/SwipeDetector.h"

#include <cmath>

#include "engine/base/Type.h"
#include "engine/controls/Pointer.h"

namespace Halvik {

TYPE(SwipeDetector, Component) {
  Event("_onSwipeRight", &SwipeDetector::_onSwipeRight);
  Event("_onSwipeLeft", &SwipeDetector::_onSwipeLeft);
  Event("_onSwipeTop", &SwipeDetector::_onSwipeTop);
  Event("_onSwipeBottom", &SwipeDetector::_onSwipeBottom);
  Field("_minDistance", &SwipeDetector::_minDistance);
}

void SwipeDetector::OnBeginDrag(Pointer& pointer) {
  _start = pointer.Position;
}

void SwipeDetector::OnEndDrag(Pointer& pointer) {
  const Vector2 way = pointer.Position - _start;
  const float x = std::abs(way.X);
  const float y = std::abs(way.Y);
  if (std::max(x, y) < static_cast<float>(_minDistance)) return;
  // A tie counts as vertical: a drag by (30, 30) raises _onSwipeTop.
  if (x > y) {
    (way.X > 0 ? _onSwipeRight : _onSwipeLeft).Invoke();
  } else {
    (way.Y > 0 ? _onSwipeTop : _onSwipeBottom).Invoke();
  }
}

}  // namespace Halvik
