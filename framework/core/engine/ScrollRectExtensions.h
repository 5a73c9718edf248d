#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/SceneObject.h"

namespace Halvik {

// Where a scroll view has to scroll to so that something below its content comes into sight. Positions go from 0 to 1;
// one along which the content does not scroll stays as it is.
struct ScrollRectExtensions {
  struct View {
    const SceneObject& Viewport;
    const SceneObject& Content;
    Vector2 NormalizedPosition;
  };

  // Its middle in the middle of the viewport.
  static float GetVerticalCenter(const View& scrollRect, const SceneObject& target);
  static float GetHorizontalCenter(const View& scrollRect, const SceneObject& target);
  // Its top at the top of the viewport.
  static float GetVerticalTop(const View& scrollRect, const SceneObject& target);
};

}  // namespace Halvik
