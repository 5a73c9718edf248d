#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// The state of the mouse or one finger, as passed to handlers. Positions are screen pixels from the lower left corner.
struct Pointer {
  int Id = 0;      // 0 is the mouse; fingers start at 1
  int Button = 0;  // 0 is primary (and touch), 1 middle, 2 right
  Vector2 Position;
  Vector2 Delta;  // since the last event of this pointer
  Vector2 Wheel;  // up and right are positive

  Vector2 PressPosition;
  double PressTime = 0;  // unscaled
  Vector2 DragStart;     // where the press crossed the drag threshold
  bool IsHeld = false;
  bool IsDragging = false;

  // Whether releasing will click. Cleared when a drag starts; handlers may clear it too.
  bool MayClick = false;
  // A drag starts only after a small movement. Clear this in OnInitializePotentialDrag to start at once.
  bool HasDragThreshold = true;
  // A handler sets this to signal to other handlers of the same event that it consumed it.
  bool IsUsed = false;

  Ref<SceneObject> Touched;  // the topmost object under the pointer
  Ref<SceneObject> Pressed;  // the object that received the press
  Ref<SceneObject> Dragged;  // the object that receives the drag
};

}  // namespace Engine
