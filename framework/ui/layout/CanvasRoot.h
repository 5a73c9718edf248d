#pragma once

#include "engine/base/Ref.h"

namespace Engine {
class Canvas;
class RectTransform;
class SceneObject;
}  // namespace Engine

namespace Halvik {

// Finds and caches the outermost canvas above an object.
class CanvasRoot {
 public:
  // Both log an error and return null if the object is not on a canvas.
  Canvas* Of(const SceneObject& object);
  const RectTransform* RectOf(const SceneObject& object);

 private:
  Ref<Canvas> _found;
};

}  // namespace Halvik
