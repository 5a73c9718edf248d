#pragma once

#include "engine/base/Namespaces.h"

namespace Engine {
class SceneObject;
class ScrollView;
}  // namespace Engine

namespace Halvik {

enum class ScrollAxis { Horizontal, Vertical };

struct Positioning {
  // Scrolls along one axis to center the target, as far as the content allows.
  static void ScrollToCenterTarget(ScrollView* scrollView, const SceneObject* target, ScrollAxis axis);
  // Scrolls vertically by the minimum distance that makes the target visible.
  static void ScrollIntoView(ScrollView* scrollView, const SceneObject* target);
};

struct TransformExtensions {
  // Counts children by their own active flag, regardless of their ancestors.
  static int ChildCountActive(const SceneObject& transform);
};

}  // namespace Halvik
