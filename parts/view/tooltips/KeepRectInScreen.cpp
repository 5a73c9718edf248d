/*
 * Shifts an object by the smallest distance that brings its bounding box into the root canvas,
 * less the padding. The comparison and the move both use world space, so the object's own anchors
 * and parent do not matter.
 */
#include "parts/view/tooltips/KeepRectInScreen.h"

#include <algorithm>

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace Parts {

TYPE(KeepRectInScreen, Component) {
  Field("_padding", &KeepRectInScreen::_padding);
}

namespace {

// With limits 10 and 90, a range from 0 to 30 gives 10 and one from 70 to 100 gives -10. The low
// side is tested first, so it wins when both ends stick out.
float ShiftInto(float low, float high, float min, float max) {
  if (min < low) return low - min;
  return max > high ? high - max : 0;
}

}  // namespace

void KeepRectInScreen::AdjustAfterContentChange() {
  SceneObject* top = &Host();
  // Climbs to the outermost LayoutGroup without stopping at parents that have none, since an outer
  // group can still resize or move this object.
  for (SceneObject* object = top; object != nullptr; object = object->Parent()) {
    if (object->GetComponent<LayoutGroup>() != nullptr) top = object;
  }
  Layout::ForceRebuild(*top);
  KeepInScreen();
}

void KeepRectInScreen::KeepInScreen() {
  const Canvas* canvas = Canvas::RootOf(Host());
  if (canvas == nullptr) return;
  const RectTransform& root = canvas->Host().Rect();  // in a wide window it is narrower than the screen
  const Rect area = root.ToWorld().Bounds(root.LocalRect());
  const auto corners = Host().Rect().WorldCorners();
  // Each result is a whole corner, picked by one coordinate. Comparing all corners also covers a
  // rotated object.
  const auto [left, right] = std::ranges::minmax(corners, {}, &Vector2::X);
  const auto [bottom, top] = std::ranges::minmax(corners, {}, &Vector2::Y);
  const Vector2 shift{ShiftInto(area.X + _padding, area.Right() - _padding, left.X, right.X),
                      ShiftInto(area.Y + _padding, area.Top() - _padding, bottom.Y, top.Y)};
  if (shift == Vector2()) return;
  Host().Rect().SetWorldPosition(Host().Rect().WorldPosition() + shift);
}

}  // namespace Parts
