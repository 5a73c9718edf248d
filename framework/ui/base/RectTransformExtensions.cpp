/*
 * Compares and moves elements that may have different parents by bringing their corners into world
 * space. Overlaps, Contains and the two screen functions measure through WorldRect, while
 * GetRealRectSize works in the parent's local space. KeepStaticRectInScreen does the placing: it
 * resets the element, rebuilds its rectangle from the stored size and shifts it into the area.
 * What it remembers between calls is held in optionals that the caller owns.
 */
#include "framework/ui/base/RectTransformExtensions.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Screen.h"

namespace Halvik {

namespace {

// A width of -10 at X 5 puts the right edge at -5, so the result starts at -5 and is 10 wide.
Rect WithPositiveSize(const Rect& rect) {
  return Rect{std::min(rect.X, rect.Right()), std::min(rect.Y, rect.Top()), std::abs(rect.Width),
              std::abs(rect.Height)};
}

// Expands the bounds to include the element and its descendants.
void Enclose(const SceneObject& element, const RectTransform& space, Vector2& low, Vector2& high) {
  for (const Vector2 corner : element.Rect().WorldCorners()) {
    const Vector2 point = space.ToLocal(corner);
    low = {std::min(low.X, point.X), std::min(low.Y, point.Y)};
    high = {std::max(high.X, point.X), std::max(high.Y, point.Y)};
  }
  for (const auto& child : element.Children()) Enclose(*child, space, low, high);
}

// Returns the offset that moves [low, high] inside the limits. The lower limit takes precedence.
float OffsetIntoRange(float low, float high, float lowest, float highest) {
  // With limits 0 and 320, a span from -20 to 80 yields 20 and one from 250 to 350 yields -30. A
  // span inside yields 0.
  if (low < lowest) return lowest - low;
  return std::min(0.f, highest - high);
}

}  // namespace

Rect RectTransformExtensions::WorldRect(const SceneObject& element) {
  const auto corners = element.Rect().WorldCorners();
  return Rect::FromCorners(corners[0], corners[2]);
}

bool RectTransformExtensions::Overlaps(const SceneObject& a, const SceneObject& b, bool allowInverse) {
  if (!allowInverse) return WorldRect(a).Overlaps(WorldRect(b));
  return WithPositiveSize(WorldRect(a)).Overlaps(WithPositiveSize(WorldRect(b)));
}

bool RectTransformExtensions::Contains(const SceneObject& a, const SceneObject& b) {
  const Rect outer = WorldRect(a);
  const Rect inner = WorldRect(b);
  return outer.Contains(inner.LowerLeft()) && outer.Contains(inner.UpperRight());
}

Vector2 RectTransformExtensions::GetRealRectSize(const SceneObject& element) {
  const RectTransform& rect = element.Rect();
  const Vector2 span = rect.AnchorMax() - rect.AnchorMin();
  const SceneObject* parent = element.Parent();
  // With equal anchors the parent has no influence on the size. Otherwise, anchors from 0 to 1, a
  // size delta of -20 and an enclosure 300 wide yield 280.
  if (parent == nullptr || span == Vector2()) return rect.SizeDelta();
  Vector2 low = parent->Rect().LocalRect().LowerLeft();
  Vector2 high = parent->Rect().LocalRect().UpperRight();
  Enclose(*parent, parent->Rect(), low, high);
  return rect.SizeDelta() + span * (high - low);
}

ModifiedAxis RectTransformExtensions::KeepDynamicRectInScreen(SceneObject& element,
                                                              std::optional<Vector2>& originalPosition,
                                                              const SceneObject* containmentRect) {
  // Empty on each call, so the current size is measured again.
  std::optional<Vector2> screenDiff;
  return KeepStaticRectInScreen(element, originalPosition, screenDiff, containmentRect);
}

ModifiedAxis RectTransformExtensions::KeepStaticRectInScreen(SceneObject& element,
                                                             std::optional<Vector2>& originalPosition,
                                                             std::optional<Vector2>& screenDiff,
                                                             const SceneObject* containmentRect) {
  RectTransform& rect = element.Rect();
  if (!originalPosition) originalPosition = rect.AnchoredPosition();
  if (!screenDiff) screenDiff = WithPositiveSize(WorldRect(element)).Size() * 0.5f;
  // Undoing the previous shift first keeps shifts from adding up and lets the element return once
  // there is room.
  rect.SetAnchoredPosition(*originalPosition);
  const Vector2 size = *screenDiff * 2.f;
  // The world position is that of the pivot: at 300 with pivot 0.5 and size 100, the rectangle
  // runs from 250 to 350.
  const Vector2 corner = rect.WorldPosition() - size * rect.Pivot();
  const Rect own = Rect::FromCorners(corner, corner + size);
  const Rect area = containmentRect != nullptr ? WorldRect(*containmentRect) : Rect::FromCorners({}, Screen::Size());
  const Vector2 way{OffsetIntoRange(own.Left(), own.Right(), area.Left(), area.Right()),
                    OffsetIntoRange(own.Bottom(), own.Top(), area.Bottom(), area.Top())};
  if (way != Vector2()) rect.SetWorldPosition(rect.WorldPosition() + way);
  // X adds 1 and Y adds 2, so the sum matches the values of ModifiedAxis.
  return static_cast<ModifiedAxis>((way.X != 0 ? 1 : 0) + (way.Y != 0 ? 2 : 0));
}

}  // namespace Halvik
