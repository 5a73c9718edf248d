/*
 * Answers with the first root canvas it found, even for a different object, while the reference
 * stays set; a failed search is logged and repeated by the next call.
 */
#include "framework/ui/layout/CanvasRoot.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "framework/core/Services.h"

namespace Halvik {

Canvas* CanvasRoot::Of(const SceneObject& object) {
  if (!_found) _found = Canvas::RootOf(object);
  if (!_found) Services::Log()->Error("Could not find root canvas.", {object.ScenePath()});
  return _found.Get();
}

const RectTransform* CanvasRoot::RectOf(const SceneObject& object) {
  const Canvas* canvas = Of(object);
  return canvas == nullptr ? nullptr : &canvas->Host().Rect();
}

}  // namespace Halvik
