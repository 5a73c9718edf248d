#pragma once

#include "engine/ui/layout/LayoutGroup.h"

namespace Parts {

// Arranges children on a circle, starting at StartAngle and spread over the range from MinAngle to MaxAngle.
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
