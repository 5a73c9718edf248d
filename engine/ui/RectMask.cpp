/*
 * Computes the area a mask leaves visible and marks the shared DrawOrder when it changes.
 * DrawOrder uses Area to clip drawing and hits, while Shows answers the same question for one
 * point by walking up the parents.
 */
#include "engine/ui/RectMask.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/DrawOrder.h"

namespace Engine {

TYPE(RectMask, Component) {
  Field("padding", &RectMask::_padding);
}

void RectMask::SetPadding(const Border& padding) {
  _padding = padding;
  DrawOrder::Shared().MarkChanged();
}

Rect RectMask::Area() const {
  const Rect rect = Host().Rect().LocalRect();
  // Padding moves each edge inwards: a 100 x 50 rectangle with 10 left and right and 5 above and
  // below leaves 80 x 40.
  const Rect inner = Rect::FromCorners(rect.LowerLeft() + Vector2{_padding.Left, _padding.Bottom},
                                       rect.UpperRight() - Vector2{_padding.Right, _padding.Top});
  return inner.IsEmpty() ? Rect{} : Host().Rect().ToWorld().Bounds(inner);
}

bool RectMask::Shows(const SceneObject& object, Vector2 screenPoint) {
  for (const SceneObject* at = &object; at != nullptr; at = at->Parent()) {
    // The object's own mask is skipped, as it clips only descendants.
    const auto* mask = at == &object ? nullptr : at->GetComponent<RectMask>();
    if (mask != nullptr && mask->IsRunning() && !mask->Area().Contains(screenPoint)) return false;
    const auto* canvas = at->GetComponent<Canvas>();
    if (canvas != nullptr && canvas->IsRunning() && canvas->OverridesSorting()) return true;  // ignores outer masks
  }
  return true;
}

void RectMask::OnEnable() {
  DrawOrder::Shared().MarkStale();
}
void RectMask::OnDisable() {
  DrawOrder::Shared().MarkStale();
}
void RectMask::OnFieldsChanged() {
  DrawOrder::Shared().MarkChanged();
}

}  // namespace Engine
