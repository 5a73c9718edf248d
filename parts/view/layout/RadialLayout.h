#pragma once

#include "engine/ui/layout/LayoutGroup.h"

namespace Parts {

// Children on a circle. The first one lies at the start angle; the angles between the lowest and the highest one are
// spread over all.
class RadialLayout : public LayoutGroup {
 public:
  void CalculateLayoutInputHorizontal() override {}
  void CalculateLayoutInputVertical() override {}
  void SetLayoutHorizontal() override {}
  void SetLayoutVertical() override;

 private:
  friend struct RadialLayoutType;

  float FDistance = 0;
  float MinAngle = 0;  // degrees, counter-clockwise from the right
  float MaxAngle = 0;
  float StartAngle = 0;
};

}  // namespace Parts
