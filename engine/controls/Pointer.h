#pragma once

#include "engine/math/Vector2.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// The mouse or one finger, as handlers see it. Positions in pixels of the screen, from the lower left corner.
struct Pointer {
  int Id = 0;      // 0 is the mouse, fingers count from 1
  int Button = 0;  // 0 is the main one, also of fingers; then middle, right
  Vector2 Position;
  Vector2 Delta;  // since the last event of this pointer
  Vector2 Wheel;  // up and right are positive

  Vector2 PressPosition;
  double PressTime = 0;  // unscaled
  Vector2 DragStart;     // where the press became a drag: what is dragged follows from there
  bool IsHeld = false;
  bool IsDragging = false;

  // Whether letting go will click. A drag ends it; so may whoever had another use for the press.
  bool MayClick = false;
  // A drag begins once the pointer has moved a little. Whoever wants the first pixel says so before.
  bool HasDragThreshold = true;
  // For handlers to tell others who get the same event.
  bool IsUsed = false;

  Ref<SceneObject> Touched;  // the topmost object below it
  Ref<SceneObject> Pressed;  // who took the press
  Ref<SceneObject> Dragged;  // who gets the drag
};

}  // namespace Engine
