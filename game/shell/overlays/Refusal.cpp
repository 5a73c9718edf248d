/*
 * Finds the point where a refusal is shown, falling back to the touch position whenever no
 * suitable control or canvas is found.
 */
#include "game/shell/overlays/Refusal.h"

#include "engine/controls/Input.h"
#include "engine/controls/PointerSystem.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"

namespace Zemlo {

Vector2 FindRefusalPosition() {
  constexpr float MaxHeight = 0.1f;  // of the screen; larger areas are cards or whole panels
  const Vector2 finger = Input::Position();
  const std::vector<Graphic*> hits = Canvas::GraphicsAt(finger);
  if (hits.empty()) return finger;
  const SceneObject* control = PointerSystem::FindHandler<IPointerClickHandler>(&hits.front()->Host());
  const Canvas* canvas = control == nullptr ? nullptr : Canvas::RootOf(*control);
  if (canvas == nullptr) return finger;

  const auto findBounds = [](const RectTransform& rect) { return rect.ToWorld().Bounds(rect.LocalRect()); };
  const Rect bounds = findBounds(control->Rect());
  // Both heights are world bounds, so their ratio does not depend on the canvas scale. On a canvas
  // 2000 high the limit is 200: a control 150 high gives its top centre, one 400 high the touch
  // position.
  if (bounds.Height > findBounds(canvas->Host().Rect()).Height * MaxHeight) return finger;
  return {bounds.Center().X, bounds.Top()};
}

}  // namespace Zemlo
