/*
 * Looks up an object's root canvas anew on each call and returns the object that hosts it, or logs
 * an error and returns null.
 */
#include "framework/ui/lists/placement/CanvasRoot.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "framework/core/Services.h"

namespace Halvik {

const SceneObject* FindCanvasRoot(const SceneObject& object) {
  const Canvas* canvas = Canvas::RootOf(object);
  if (canvas != nullptr) return &canvas->Host();
  Services::Log()->Error("Could not find root canvas.", {object.ScenePath()});
  return nullptr;
}

}  // namespace Halvik
