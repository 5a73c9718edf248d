#pragma once

#include "engine/math/Vector2.h"

namespace Engine {
class SceneObject;
}

namespace Halvik {

// Positions in canvas units from the canvas's centre. World positions are screen pixels, so use these for speeds,
// distances and everything else that must not depend on the screen's size. Canvas::ToCanvas converts the pointer.
struct CanvasSpace {
  static Vector2 PositionOf(const SceneObject& object);
  static void SetPosition(SceneObject& object, Vector2 position);
};

}  // namespace Halvik
