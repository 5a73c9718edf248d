/*
 * Moves its object onto a target in LateUpdate and shifts it back into the allowed area. ShiftInto
 * computes that correction for each axis from world-space edges, and an edge chosen through
 * ForceSnap makes it align even an object that already lies inside. Without a target, the object's
 * own position is the starting point, so only the area and the chosen edges can move it.
 */
#include "framework/ui/layout/FollowTransformWithinRect.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Halvik {
namespace {

// Returns the offset along one axis. The upper limit takes precedence if the area is too small.
float ShiftInto(float low, float high, float areaLow, float areaHigh, bool isHeldLow, bool isHeldHigh) {
  constexpr float Rounding = 0.01f;  // an object that was moved to a limit does not stick out there
  // An object from 90 to 120 in an area from 0 to 100 is shifted by 100 - 120 = -20.
  if (high > areaHigh + Rounding || isHeldHigh) return areaHigh - high;
  return low < areaLow - Rounding || isHeldLow ? areaLow - low : 0;
}

Rect WorldBounds(const SceneObject& object) {
  const auto corners = object.Rect().WorldCorners();
  return Rect::FromCorners(corners[0], corners[2]);
}

}  // namespace

TYPE(FollowTransformWithinRect, Component) {
  Field("_target", &FollowTransformWithinRect::_target).Optional();
  Field("_allowedArea", &FollowTransformWithinRect::_allowedArea);
}

void FollowTransformWithinRect::SetTarget(SceneObject* target) {
  _target = target;
  ForceSnap({}, {});
}

void FollowTransformWithinRect::ForceSnap(std::optional<SnapTopOrBottom> vertical,
                                          std::optional<SnapLeftOrRight> horizontal) {
  _vertical = vertical;
  _horizontal = horizontal;
}

void FollowTransformWithinRect::LateUpdate() {
  RectTransform& rect = Host().Rect();
  Vector2 place = _target ? _target->Rect().WorldPosition() : rect.WorldPosition();
  if (_allowedArea) {
    // The bounds belong to the current position, so they are first moved to the wanted place and
    // tested there.
    const Rect own = WorldBounds(Host()).Moved(place - rect.WorldPosition());
    const Rect area = WorldBounds(*_allowedArea);
    place += {ShiftInto(own.X, own.Right(), area.X, area.Right(), _horizontal == SnapLeftOrRight::Left,
                        _horizontal == SnapLeftOrRight::Right),
              ShiftInto(own.Y, own.Top(), area.Y, area.Top(), _vertical == SnapTopOrBottom::Bottom,
                        _vertical == SnapTopOrBottom::Top)};
  }
  // Skips negligible moves, so an object at rest is not written to in every frame.
  if (Distance(place, rect.WorldPosition()) > 0.001f) rect.SetWorldPosition(place);
}

}  // namespace Halvik
