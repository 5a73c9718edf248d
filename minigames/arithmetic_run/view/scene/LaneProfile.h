#pragma once

#include <vector>

#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"

namespace Zemlo::ArithmeticRun {

// Gives its MeshGraphic the surfaces that run along a segment of the lane, such as kerbs. It belongs below the segment.
//
// The sprite has one column for each face and two rows, which alternate along the lane.
class LaneProfile : public Component {
 public:
  // A line in the cross-section of a lane that is 6 units wide: X points to the right, Y up.
  struct Face {
    Vector2 From;
    Vector2 To;
  };

 protected:
  void OnEnable() override;

 private:
  friend struct LaneProfileType;

  std::vector<Face> _faces;
  std::int32_t _blockLength = 1;  // of a row, in units
};

}  // namespace Zemlo::ArithmeticRun
