#pragma once

#include "engine/base/Namespaces.h"
#include "engine/math/Vector2.h"
#include "engine/ui/layout/ILayoutElement.h"

namespace Engine {

class Component;
class SceneObject;

// Rebuilds dirty layouts once per frame. Widths are calculated bottom-up and applied top-down, then the same is done
// for heights.
class Layout {
 public:
  // Call when an object's size requirements or arrangement settings change.
  static void MarkDirty(SceneObject& object);
  // Immediately rebuilds the object and its dirty descendants, for callers that need the sizes now.
  static void ForceRebuild(SceneObject& object);
  // Rebuilds all dirty layouts. Called every frame.
  static void RebuildMarked();

  // Returns the combined requirements of the object's components; unset values are 0.
  static LayoutNeeds NeedsOf(const SceneObject& object, int axis);  // axis 0 is horizontal, 1 vertical
  static Vector2 MinSize(const SceneObject& object);
  static Vector2 PreferredSize(const SceneObject& object);  // at least MinSize
  static bool IsIgnored(const SceneObject& object);

 private:
  class Pass;
  class Roles;
  static void RebuildBelow(const SceneObject* top);
};

}  // namespace Engine
