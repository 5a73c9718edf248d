#pragma once

#include "engine/controls/ScrollView.h"
#include "engine/scene/SceneObject.h"

namespace Halvik {

// Where a scroll view has to scroll to so that something below its content comes into sight. Positions go from 0 to 1;
// one along which the content does not scroll stays as it is.
struct ScrollRectExtensions {
  // Its middle in the middle of the viewport.
  static float GetVerticalCenter(const ScrollView& scrollRect, const SceneObject& target);
  static float GetHorizontalCenter(const ScrollView& scrollRect, const SceneObject& target);
  // Its top at the top of the viewport.
  static float GetVerticalTop(const ScrollView& scrollRect, const SceneObject& target);
};

}  // namespace Halvik
