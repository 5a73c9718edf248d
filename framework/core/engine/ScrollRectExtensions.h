#pragma once

#include "engine/controls/ScrollView.h"
#include "engine/scene/SceneObject.h"

namespace Halvik {

// Computes the normalized scroll position (0 to 1) that brings a descendant of the content into view. Returns the
// current position if the content cannot scroll on that axis.
struct ScrollRectExtensions {
  // Centers the target in the viewport.
  static float GetVerticalCenter(const ScrollView& scrollRect, const SceneObject& target);
  static float GetHorizontalCenter(const ScrollView& scrollRect, const SceneObject& target);
  // Aligns the target with the top of the viewport.
  static float GetVerticalTop(const ScrollView& scrollRect, const SceneObject& target);
};

}  // namespace Halvik
