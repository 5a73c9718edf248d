#pragma once

#include <algorithm>

#include "engine/math/Vector2.h"

namespace Engine {

// X and Y are the lower left corner. The Y axis points up throughout the engine.
struct Rect {
  float X = 0;
  float Y = 0;
  float Width = 0;
  float Height = 0;

  static constexpr Rect FromCorners(Vector2 lowerLeft, Vector2 upperRight) {
    return {lowerLeft.X, lowerLeft.Y, upperRight.X - lowerLeft.X, upperRight.Y - lowerLeft.Y};
  }

  constexpr float Left() const { return X; }
  constexpr float Bottom() const { return Y; }
  constexpr float Right() const { return X + Width; }
  constexpr float Top() const { return Y + Height; }
  constexpr Vector2 LowerLeft() const { return {X, Y}; }
  constexpr Vector2 UpperRight() const { return {X + Width, Y + Height}; }
  constexpr Vector2 Center() const { return {X + Width / 2, Y + Height / 2}; }
  constexpr Vector2 Size() const { return {Width, Height}; }
  // Maps (0, 0) to the lower left corner and (1, 1) to the upper right.
  constexpr Vector2 At(Vector2 share) const { return {X + Width * share.X, Y + Height * share.Y}; }

  constexpr bool IsEmpty() const { return !(Width > 0 && Height > 0); }
  // The top and right edges are excluded.
  constexpr bool Contains(Vector2 p) const { return p.X >= X && p.X < Right() && p.Y >= Y && p.Y < Top(); }
  constexpr bool Contains(const Rect& other) const {
    return other.X >= X && other.Right() <= Right() && other.Y >= Y && other.Top() <= Top();
  }
  constexpr bool Overlaps(const Rect& other) const {
    return X < other.Right() && other.X < Right() && Y < other.Top() && other.Y < Top();
  }

  constexpr Rect Moved(Vector2 by) const { return {X + by.X, Y + by.Y, Width, Height}; }
  constexpr Rect Grown(float by) const { return {X - by, Y - by, Width + 2 * by, Height + 2 * by}; }
  // Returns the intersection, which is empty if the rectangles do not overlap.
  constexpr Rect Intersection(const Rect& other) const {
    const Vector2 low{std::max(X, other.X), std::max(Y, other.Y)};
    return FromCorners(
        low, {std::max(low.X, std::min(Right(), other.Right())), std::max(low.Y, std::min(Top(), other.Top()))});
  }
  // Returns the smallest rectangle that contains both, ignoring an empty one.
  constexpr Rect Union(const Rect& other) const {
    if (IsEmpty()) return other;
    if (other.IsEmpty()) return *this;
    return FromCorners({std::min(X, other.X), std::min(Y, other.Y)},
                       {std::max(Right(), other.Right()), std::max(Top(), other.Top())});
  }

  constexpr bool operator==(const Rect&) const = default;
};

// "0 0 800 200": left, bottom, width, height.
bool ParseText(std::string_view text, Rect& value);
std::string WriteText(const Rect& value);

}  // namespace Engine
