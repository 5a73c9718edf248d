#pragma once

#include "engine/base/Ref.h"

namespace Engine {
class Canvas;
class RectTransform;
class SceneObject;
}  // namespace Engine

namespace Halvik {

// The outermost canvas around an object, which is looked for until it is found.
class CanvasRoot {
 public:
  // Both are none, with an error, while the object is on no canvas.
  Canvas* Of(const SceneObject& object);
  const RectTransform* RectOf(const SceneObject& object);

 private:
  Ref<Canvas> _found;
};

}  // namespace Halvik
