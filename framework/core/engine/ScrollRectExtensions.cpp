/*
 * Turns the distance between a target and a point of the viewport into a new normalized scroll
 * position. Corners are converted to viewport space first, so that content, target and viewport
 * can be compared. The public methods choose the axis and the distance the content has to move,
 * and PositionAfter converts that distance; nothing here scrolls the view.
 */
#include "framework/core/engine/ScrollRectExtensions.h"

#include <algorithm>

namespace Halvik {

namespace {

// An extent along one axis, in viewport space.
struct Span {
  float Min;
  float Max;

  float Middle() const { return (Min + Max) / 2; }
  float Length() const { return Max - Min; }
};

Span SpanOf(const SceneObject& object, const SceneObject& viewport, float Vector2::* axis) {
  // Starts inverted, so the first corner replaces both ends. Using the corners' extremes also
  // covers rotated objects.
  Span span{std::numeric_limits<float>::max(), std::numeric_limits<float>::lowest()};
  for (const Vector2& corner : object.Rect().WorldCorners()) {
    const float place = viewport.Rect().ToLocal(corner).*axis;
    span = {std::min(span.Min, place), std::max(span.Max, place)};
  }
  return span;
}

// Returns the scroll position after moving the content by `distance`.
float PositionAfter(const ScrollView& scrollRect, float Vector2::* axis, float distance) {
  const float position = scrollRect.NormalizedPosition().*axis;
  if (scrollRect.Content() == nullptr) return position;
  const float hidden = SpanOf(*scrollRect.Content(), scrollRect.Viewport(), axis).Length() -
                       SpanOf(scrollRect.Viewport(), scrollRect.Viewport(), axis).Length();
  // Content moves against the position. With content of 1000 and a viewport of 400, 600 is hidden;
  // a target 150 above the middle gives a distance of -150, which takes position 0.5 to 0.75.
  // Clamping keeps targets near an end from scrolling past it.
  return hidden > 0 ? std::clamp(position - distance / hidden, 0.f, 1.f) : position;
}

float Centered(const ScrollView& scrollRect, const SceneObject& target, float Vector2::* axis) {
  const float middle = SpanOf(scrollRect.Viewport(), scrollRect.Viewport(), axis).Middle();
  return PositionAfter(scrollRect, axis, middle - SpanOf(target, scrollRect.Viewport(), axis).Middle());
}

}  // namespace

float ScrollRectExtensions::GetVerticalCenter(const ScrollView& scrollRect, const SceneObject& target) {
  return Centered(scrollRect, target, &Vector2::Y);
}

float ScrollRectExtensions::GetHorizontalCenter(const ScrollView& scrollRect, const SceneObject& target) {
  return Centered(scrollRect, target, &Vector2::X);
}

float ScrollRectExtensions::GetVerticalTop(const ScrollView& scrollRect, const SceneObject& target) {
  // Y grows upwards, so the top edge is the maximum.
  const float top = SpanOf(scrollRect.Viewport(), scrollRect.Viewport(), &Vector2::Y).Max;
  return PositionAfter(scrollRect, &Vector2::Y, top - SpanOf(target, scrollRect.Viewport(), &Vector2::Y).Max);
}

}  // namespace Halvik
