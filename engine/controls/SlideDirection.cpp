/*
 * Converts between a fraction of a track and positions on it. ShareAlong turns a screen point into
 * a fraction, while StretchAlong and PlaceAlong write fractions into the anchors of an object, so
 * that its place follows the size of its parent. The calculations run left to right or bottom to
 * top, and the other two directions are handled by mirroring the fraction. Values on the crossing
 * axis are passed through unchanged.
 */
#include "engine/controls/SlideDirection.h"

#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

ENUM(SlideDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom);

namespace {

bool IsHorizontal(SlideDirection direction) {
  return direction == SlideDirection::LeftToRight || direction == SlideDirection::RightToLeft;
}
bool IsReversed(SlideDirection direction) {
  return direction == SlideDirection::RightToLeft || direction == SlideDirection::TopToBottom;
}

}  // namespace

float ShareAlong(SlideDirection direction, const SceneObject& track, Vector2 screenPoint) {
  const Vector2 point = track.Rect().ToLocal(screenPoint);
  const Rect area = track.Rect().LocalRect();
  const float length = IsHorizontal(direction) ? area.Width : area.Height;
  // Written as a negation so that a NaN length returns 0 as well, just like an empty track, and is
  // not used as a divisor.
  if (!(length > 0)) return 0;
  const float share = (IsHorizontal(direction) ? point.X - area.X : point.Y - area.Y) / length;
  return IsReversed(direction) ? 1 - share : share;
}

void StretchAlong(SlideDirection direction, SceneObject& object, float from, float to) {
  // Mirroring also swaps the ends: 0 to 0.25 becomes 0.75 to 1, which keeps the lower anchor
  // first.
  if (IsReversed(direction)) std::tie(from, to) = std::pair(1 - to, 1 - from);
  RectTransform& rect = object.Rect();
  Vector2 low = rect.AnchorMin(), high = rect.AnchorMax();
  const Vector2 offsetLow = rect.OffsetMin(), offsetHigh = rect.OffsetMax();
  if (IsHorizontal(direction)) {
    rect.SetAnchors({from, low.Y}, {to, high.Y});
    rect.SetOffsets({0, offsetLow.Y}, {0, offsetHigh.Y});
  } else {
    rect.SetAnchors({low.X, from}, {high.X, to});
    rect.SetOffsets({offsetLow.X, 0}, {offsetHigh.X, 0});
  }
}

void PlaceAlong(SlideDirection direction, SceneObject& object, float share) {
  if (IsReversed(direction)) share = 1 - share;
  RectTransform& rect = object.Rect();
  // Read before the anchors move, so that the size can be restored at the end.
  const Vector2 size = rect.Size(), low = rect.AnchorMin(), high = rect.AnchorMax(), at = rect.AnchoredPosition();
  if (IsHorizontal(direction)) {
    rect.SetAnchors({share, low.Y}, {share, high.Y});
    rect.SetAnchoredPosition({0, at.Y});
  } else {
    rect.SetAnchors({low.X, share}, {high.X, share});
    rect.SetAnchoredPosition({at.X, 0});
  }
  rect.SetSize(size);
}

}  // namespace Engine
