#pragma once

#include <vector>

#include "engine/math/Vector3.h"

namespace Engine {

// A Catmull-Rom spline through the given points, sampled at constant speed.
class Path {
 public:
  // `resolution` is the number of line segments per span used to measure the length.
  explicit Path(std::vector<Vector3> points, int resolution = 10);

  // 0 is the first point, 1 the last.
  Vector3 At(float share) const;
  float Length() const { return _lengths.back(); }

 private:
  Vector3 Between(float step) const;

  std::vector<Vector3> _points;
  int _resolution;
  std::vector<float> _lengths;  // cumulative length at the end of each segment
};

}  // namespace Engine
