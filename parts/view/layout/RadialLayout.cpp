/*
 * Places children at equal angles on a circle of radius FDistance, all in the vertical layout
 * pass.
 */
#include "parts/view/layout/RadialLayout.h"

#include <cmath>
#include <numbers>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"

namespace Parts {

TYPE(RadialLayout, LayoutGroup) {
  Field("FDistance", &RadialLayout::FDistance);
  Field("MinAngle", &RadialLayout::MinAngle);
  Field("MaxAngle", &RadialLayout::MaxAngle);
  Field("StartAngle", &RadialLayout::StartAngle);
}

void RadialLayout::SetLayoutVertical() {
  const std::vector<SceneObject*> children = LaidOutChildren();
  // Five children over 180 degrees stand 45 apart, with one at each end; a single child would
  // divide by zero. Only the difference of the two angles counts here.
  const float step = children.size() < 2 ? 0 : (MaxAngle - MinAngle) / static_cast<float>(children.size() - 1);
  float angle = StartAngle;
  for (SceneObject* child : children) {
    const float radians = angle * std::numbers::pi_v<float> / 180;
    child->Rect().SetLocalPosition(Vector2{std::cos(radians), std::sin(radians)} * FDistance);
    angle += step;
  }
}

}  // namespace Parts
