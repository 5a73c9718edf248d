#pragma once

#include <vector>

#include "engine/math/Vector3.h"

namespace Engine {

// A smooth way through all of its points (Catmull-Rom), walked at even speed.
class Path {
 public:
  // `resolution` is the number of straight pieces between two points that its length is measured with.
  explicit Path(std::vector<Vector3> points, int resolution = 10);

  // 0 is the first point, 1 the last one.
  Vector3 At(float share) const;
  float Length() const { return _lengths.back(); }

 private:
  Vector3 Between(float step) const;

  std::vector<Vector3> _points;
  int _resolution;
  std::vector<float> _lengths;  // from the start to the end of each straight piece
};

}  // namespace Engine
