#pragma once

#include "engine/base/Namespaces.h"
#include "engine/math/Vector2.h"
#include "engine/ui/layout/ILayoutElement.h"

namespace Engine {

class SceneObject;

// Runs layout components, once a frame and only where something was marked:
//   widths are asked for from the leaves up, then set from the root down; then the same for heights.
class Layout {
 public:
  // What an object wants for itself, or how it arranges its children, has changed.
  static void MarkDirty(SceneObject& object);
  // The object and all that is marked below it, at once: for whoever reads sizes in the same call.
  static void ForceRebuild(SceneObject& object);
  // Everything that is marked; what frames do.
  static void RebuildMarked();
  static bool IsRebuilding();

  // What an object's components ask for; 0 where none says anything.
  static LayoutNeeds NeedsOf(const SceneObject& object, int axis);  // 0 across, 1 up and down
  static Vector2 MinSize(const SceneObject& object);
  static Vector2 PreferredSize(const SceneObject& object);  // never less than the least

 private:
  class Pass;
  static void RebuildBelow(const SceneObject* top);
};

}  // namespace Engine
