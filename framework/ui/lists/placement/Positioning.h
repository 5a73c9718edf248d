#pragma once

#include "engine/base/Namespaces.h"

namespace Engine {
class SceneObject;
class ScrollView;
}  // namespace Engine

namespace Halvik {

enum class ScrollAxis { Horizontal, Vertical };

struct Positioning {
  // Scrolls along one axis until the target is in the middle of the view, or as near as the content lets it.
  static void ScrollToCenterTarget(ScrollView* scrollView, const SceneObject* target, ScrollAxis axis);
};

struct TransformExtensions {
  // Also those that are off because of what they lie in.
  static int ChildCountActive(const SceneObject& transform);
};

}  // namespace Halvik
