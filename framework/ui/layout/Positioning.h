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
  // Does so along each axis that scrolls.
  static void ScrollToCenterTarget(ScrollView* scrollView, const SceneObject* target);
  // Scrolls a list to its end: the bottom or the left. Does nothing unless exactly one axis scrolls.
  static void ScrollToEnd(ScrollView& scrollView);
  // Scrolls vertically by the minimum distance that makes the target visible.
  static void ScrollIntoView(ScrollView* scrollView, const SceneObject* target);
};

struct TransformExtensions {
  // Counts children by their own active flag, regardless of their ancestors.
  static int ChildCountActive(const SceneObject& transform);
};

}  // namespace Halvik
