/*
 * Measures the spline once, as a chain of short straight segments, and then uses the cumulative
 * lengths to turn a share of the distance into a position on the spline. The lengths start with 0,
 * so entry i belongs to the end of segment i.
 */
#include "engine/math/Path.h"

#include <algorithm>
#include <utility>

namespace Engine {

Path::Path(std::vector<Vector3> points, int resolution)
    : _points(std::move(points)), _resolution(std::max(resolution, 1)), _lengths{0} {
  // Guarantees at least one point, so an empty path stays at the zero vector with length 0.
  if (_points.empty()) _points.emplace_back();
  const int pieces = static_cast<int>(_points.size() - 1) * _resolution;
  Vector3 last = _points.front();
  for (int i = 1; i <= pieces; ++i) {
    const Vector3 next = Between(static_cast<float>(i) / static_cast<float>(_resolution));
    _lengths.push_back(_lengths.back() + Distance(last, next));
    last = next;
  }
}

Vector3 Path::At(float share) const {
  const float walked = std::clamp(share, 0.f, 1.f) * Length();
  const auto end = std::ranges::lower_bound(_lengths, walked);
  // Reached for share 0 and for paths without length. Past this line, before < walked <= *end, so
  // the division below is never by zero.
  if (end == _lengths.begin()) return _points.front();
  const float before = *std::prev(end);
  const float piece = static_cast<float>(end - _lengths.begin() - 1) + (walked - before) / (*end - before);
  // Halfway through the 13th segment at resolution 10, piece is 12.5 and the step 1.25.
  return Between(piece / static_cast<float>(_resolution));
}

// `step` is a fractional point index: 1.5 is halfway between the second and third points.
Vector3 Path::Between(float step) const {
  const int last = static_cast<int>(_points.size()) - 1;
  const int i = std::min(static_cast<int>(step), last);
  if (i == last) return _points.back();
  const float t = step - static_cast<float>(i);
  const Vector3 b = _points[i];
  const Vector3 c = _points[i + 1];
  // Control points beyond the ends are extrapolated linearly.
  const Vector3 a = i > 0 ? _points[i - 1] : b + b - c;
  const Vector3 d = i + 1 < last ? _points[i + 2] : c + c - b;
  return 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t));
}

}  // namespace Engine
