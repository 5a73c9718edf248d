/*
 * Places the cursor of a bonus bar on a polyline or an arc, and turns objects towards a target.
 * Both bars first convert the ratio with ToPosition, so the geometry need not know about bouncing.
 * On a stop they update the base state and then move the cursor to the final ratio, which may
 * differ from the last frame's. The polyline uses local coordinates, the arc world coordinates.
 */
#include "game/battle/bonus_bar/BonusBarPaths.h"

#include <numbers>

#include "engine/math/Vector2.h"
#include "engine/scene/SceneObject.h"

namespace Zemlo {

TYPE(BonusBarViewPath, BonusBarView) {
  Field("_target", &BonusBarViewPath::_target);
  Field("_path", &BonusBarViewPath::_path);
}
TYPE(CritBonusBarView, BonusBarViewPath) {}
TYPE(ArcPositioner, Component) {
  Field("_positionMin", &ArcPositioner::_positionMin);
  Field("_positionMax", &ArcPositioner::_positionMax);
  Field("_pivot", &ArcPositioner::_pivot);
}
TYPE(BonusBarArcPath, BonusBarView) {
  Field("_target", &BonusBarArcPath::_target);
  Field("_arcPositioner", &BonusBarArcPath::_arcPositioner);
}
TYPE(RotateToPoint2D, Component) {
  Field("_target", &RotateToPoint2D::_target);
  Field("_inverse", &RotateToPoint2D::_inverse);
}

// --- BonusBarViewPath

Vector2 BonusBarViewPath::GetPosition(float position) {
  if (_path.size() < 2) return {};
  const auto pointAt = [this](std::size_t index) { return _path[index]->Rect().LocalPosition(); };
  // The length is measured only once, at the first use, so the distances between the points must
  // not change afterwards.
  if (!_pathLength) {
    _pathLength = 0;
    for (std::size_t index = 1; index < _path.size(); ++index) {
      *_pathLength += (pointAt(index) - pointAt(index - 1)).Length();
    }
  }
  float left = position * *_pathLength;
  for (std::size_t index = 1; index < _path.size(); ++index) {
    const Vector2 from = pointAt(index - 1), to = pointAt(index);
    const float length = (to - from).Length();
    // The length check skips points that coincide, which would otherwise divide by zero.
    if (left <= length && length > 0) return Lerp(from, to, std::clamp(left / length, 0.f, 1.f));
    left -= length;
  }
  // Reached when rounding leaves a small rest after the last segment, or when the points all
  // coincide.
  return pointAt(_path.size() - 1);
}

void BonusBarViewPath::SetValue(float ratio) {
  _target->Rect().SetLocalPosition(GetPosition(ToPosition(ratio)));
}

void BonusBarViewPath::Stop(float ratio) {
  BonusBarView::Stop(ratio);
  SetValue(ratio);
}

void BonusBarViewPath::SetupBonusPosition(BonusView& bonus, float position) {
  bonus.Host().Rect().SetLocalPosition(GetPosition(position));
}

// --- BonusBarArcPath

Vector2 ArcPositioner::GetPosition(float position) const {
  const Vector2 pivot = _pivot->Rect().WorldPosition();
  const Vector2 from = _positionMin->Rect().WorldPosition() - pivot, to = _positionMax->Rect().WorldPosition() - pivot;
  // This is the smaller angle between the two directions, at most half a turn, so the end object
  // must lie clockwise from the start within that range. The radius stays that of the start
  // object. From (-1,0) to (0,1) the angle is 90 degrees, and position 0.5 gives about
  // (-0.71,0.71).
  const float angle = std::abs(std::atan2(Cross(from, to), Dot(from, to))) * std::clamp(position, 0.f, 1.f);
  const float cosine = std::cos(angle), sine = std::sin(angle);
  return pivot + Vector2{from.X * cosine + from.Y * sine, from.Y * cosine - from.X * sine};
}

void BonusBarArcPath::SetValue(float ratio) {
  _target->Rect().SetWorldPosition(_arcPositioner->GetPosition(ToPosition(ratio)));
}

void BonusBarArcPath::Stop(float ratio) {
  BonusBarView::Stop(ratio);
  SetValue(ratio);
}

// --- RotateToPoint2D

void RotateToPoint2D::LateUpdate() {
  const Vector2 way = _target->Rect().WorldPosition() - Host().Rect().WorldPosition();
  // An offset of (1,1) gives 45 degrees, or -45 when inverted.
  const float degrees = std::atan2(way.Y, way.X) * 180 / std::numbers::pi_v<float>;
  Host().Rect().SetWorldRotation(_inverse ? -degrees : degrees);
}

}  // namespace Zemlo
