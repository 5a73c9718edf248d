/*
 * Records where the object has been and draws that path as a line whose width and colour change
 * with age. LateUpdate ages the points, drops expired ones from the back and keeps the head at the
 * object; Draw turns the points into a line. Positions are in the space of the root canvas, so
 * both steps need one.
 */
#include "engine/ui/graphic/Trail.h"

#include "engine/base/Type.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace Engine {

TYPE(Trail, Graphic) {
  Field("emitting", &Trail::_isEmitting);
  Field("life", &Trail::_life);
  Field("width", &Trail::_width);
  Field("endWidth", &Trail::_endWidth);
  Field("gradient", &Trail::_gradient);
}

void Trail::SetWidth(float atObject, float atEnd) {
  _width = atObject;
  _endWidth = atEnd;
  MarkChanged();
}
void Trail::SetGradient(std::vector<Color> colors) {
  _gradient = std::move(colors);
  MarkChanged();
}
void Trail::Clear() {
  _points.clear();
  MarkChanged();
}
void Trail::OnDisable() {
  Clear();
  Graphic::OnDisable();
}

void Trail::LateUpdate() {
  constexpr float MinSegmentLength = 4;  // shorter segments would not look any smoother
  const Canvas* canvas = Canvas::RootOf(Host());
  if (canvas == nullptr || (!_isEmitting && _points.empty())) return;
  for (Point& point : _points) point.Age += Time::DeltaTime();
  while (!_points.empty() && _points.back().Age >= _life) _points.pop_back();
  if (_isEmitting) {
    const Vector2 here = canvas->ToCanvas(Host().Rect().WorldPosition());
    // The newest point follows the object until it is far enough from the previous one.
    if (_points.size() < 2 || Distance(_points[1].Position, here) >= MinSegmentLength) _points.push_front({here});
    // With a fixed point at 0 and the head at 3, moving to 5 leaves a point at 3 and puts a new
    // head at 5. Rewriting the head also resets its age, so it begins to expire once emission
    // stops.
    _points.front() = {here};
  }
  MarkChanged();
}

void Trail::Draw(DrawList& list, const Paint& paint) {
  const Canvas* canvas = Canvas::RootOf(Host());
  if (_points.size() < 2 || canvas == nullptr) return;
  std::vector<LinePoint> line;
  line.reserve(_points.size());
  for (const Point& point : _points) {
    const float share = std::clamp(point.Age / _life, 0.f, 1.f);
    Color tint = paint.Tint;
    // Without a gradient the line fades out by itself; a gradient has to bring its own
    // transparency.
    if (_gradient.empty()) {
      tint.A *= 1 - share;
    } else {
      const float place = share * static_cast<float>(_gradient.size() - 1);
      const auto before = static_cast<std::size_t>(place);
      const std::size_t after = std::min(before + 1, _gradient.size() - 1);
      tint = tint * Lerp(_gradient[before], _gradient[after], place - static_cast<float>(before));
    }
    line.push_back({point.Position, _width + (_endWidth - _width) * share, tint});
  }
  // Read from right to left: canvas space to world, world to the object's own space, then the
  // transform the list had on entry.
  list.SetTransform(list.Transform() * Host().Rect().ToWorld().Inverse() * canvas->Host().Rect().ToWorld());
  list.DrawLine(line, false, {.Blend = paint.Blend, .IsGrey = paint.IsGrey});
}

}  // namespace Engine
