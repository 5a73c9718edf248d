/*
 * Draws a line through a list of points, open or closed, with an optional sprite and a fade to a
 * second colour. Hit testing and culling bounds are computed from the points and the width rather
 * than from the object's rectangle.
 */
#include "engine/ui/graphic/LineGraphic.h"

#include "engine/base/Type.h"

namespace Engine {

TYPE(LineGraphic, Graphic) {
  Field("points", &LineGraphic::_points);
  Field("width", &LineGraphic::_width);
  Field("closed", &LineGraphic::_isClosed);
  Field("sprite", &LineGraphic::_sprite);
  Field("endColor", &LineGraphic::_endTint);
}

void LineGraphic::SetPoints(std::vector<Vector2> points) {
  if (_points == points) return;
  _points = std::move(points);
  MarkChanged();
}
void LineGraphic::SetWidth(float width) {
  _width = width;
  MarkChanged();
}
void LineGraphic::SetClosed(bool isClosed) {
  _isClosed = isClosed;
  MarkChanged();
}
void LineGraphic::SetSprite(std::shared_ptr<Sprite> sprite) {
  _sprite = std::move(sprite);
  MarkChanged();
}

bool LineGraphic::Touches(Vector2 point) const {
  const std::size_t count = _points.size();
  // A closed line has one more segment: with three points, i = 3 wraps around to point 0.
  for (std::size_t i = 1; i < count + (_isClosed ? 1 : 0); ++i) {
    const Vector2 from = _points[i - 1];
    const Vector2 along = _points[i % count] - from;
    const float length = Dot(along, along);
    // Finds the nearest place on the segment. From (0, 0) to (10, 0), the point (12, 0) is clamped
    // to the end, 2 away, and so touches a line of width 4. Coinciding points skip the division.
    const float share = length > 0 ? std::clamp(Dot(point - from, along) / length, 0.f, 1.f) : 0;
    if (Distance(point, from + along * share) <= _width / 2) return true;
  }
  return false;
}

Rect LineGraphic::DrawnArea() const {
  if (_points.empty()) return {};
  Vector2 low = _points.front();
  Vector2 high = low;
  for (const Vector2 point : _points) {
    low = {std::min(low.X, point.X), std::min(low.Y, point.Y)};
    high = {std::max(high.X, point.X), std::max(high.Y, point.Y)};
  }
  return Rect::FromCorners(low, high).Grown(_width * 2);  // allow for mitre joins
}

void LineGraphic::Draw(DrawList& list, const Paint& paint) {
  std::vector<LinePoint> line;
  line.reserve(_points.size());
  // At least 1, so a single point doesn't divide by zero.
  const float last = static_cast<float>(std::max<std::size_t>(_points.size(), 2) - 1);
  for (const Vector2 point : _points) {
    // The end colour takes on the paint's alpha too, so both ends fade together: 0.5 of its own
    // and 0.5 from the paint give 0.25.
    const Color end = _endTint ? _endTint->WithAlpha(_endTint->A * paint.Tint.A) : paint.Tint;
    // The fade goes by index, not distance: three points get 0, 0.5 and 1.
    line.push_back({point, _width, Lerp(paint.Tint, end, static_cast<float>(line.size()) / last)});
  }
  list.DrawLine(line, _isClosed, {.Blend = paint.Blend, .IsGrey = paint.IsGrey}, _sprite.get());
}

}  // namespace Engine
