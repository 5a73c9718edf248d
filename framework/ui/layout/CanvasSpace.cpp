/*
 * Converts an object's world position to canvas units and back through its root canvas, which is
 * looked up on each call. Without a canvas, both directions pass the position through unconverted.
 */
#include "framework/ui/layout/CanvasSpace.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace Halvik {

Vector2 CanvasSpace::PositionOf(const SceneObject& object) {
  const Canvas* canvas = Canvas::RootOf(object);
  const Vector2 position = object.Rect().WorldPosition();
  return canvas == nullptr ? position : canvas->ToCanvas(position);
}

void CanvasSpace::SetPosition(SceneObject& object, Vector2 position) {
  const Canvas* canvas = Canvas::RootOf(object);
  object.Rect().SetWorldPosition(canvas == nullptr ? position : canvas->ToScreen(position));
}

}  // namespace Halvik
