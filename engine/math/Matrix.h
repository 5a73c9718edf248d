#pragma once

#include <cmath>

#include "engine/math/Rect.h"
#include "engine/math/Vector2.h"

namespace Engine {

// A 2D affine transform, stored as two axes and an origin. (parent * child) applies the child first.
struct Matrix {
  Vector2 Right{1, 0};
  Vector2 Up{0, 1};
  Vector2 Origin{0, 0};

  static constexpr Matrix Move(Vector2 by) { return {{1, 0}, {0, 1}, by}; }
  static constexpr Matrix Scale(Vector2 by) { return {{by.X, 0}, {0, by.Y}, {}}; }
  static constexpr Matrix Scale(float by) { return Scale(Vector2{by, by}); }
  // Counter-clockwise.
  static Matrix Rotate(float degrees);
  // Scale, then rotate, then move.
  static Matrix Compose(Vector2 position, float degrees, Vector2 scale) {
    const Matrix turned = Rotate(degrees);
    return {turned.Right * scale.X, turned.Up * scale.Y, position};
  }

  constexpr Vector2 Point(Vector2 p) const { return Right * p.X + Up * p.Y + Origin; }
  constexpr Vector2 Direction(Vector2 d) const { return Right * d.X + Up * d.Y; }
  // Returns the axis-aligned bounds of the transformed rectangle.
  constexpr Rect Bounds(const Rect& rect) const;

  constexpr float Area() const { return Cross(Right, Up); }
  // True if the transform only translates and scales, without rotation or mirroring.
  constexpr bool IsUpright() const { return Right.Y == 0 && Up.X == 0 && Right.X > 0 && Up.Y > 0; }
  // The mean scale factor of the two axes.
  float Zoom() const { return std::sqrt(std::abs(Area())); }
  // Returns the zero matrix if this one is singular.
  constexpr Matrix Inverse() const;

  constexpr bool operator==(const Matrix&) const = default;
};

constexpr Matrix operator*(const Matrix& outer, const Matrix& inner) {
  return {outer.Direction(inner.Right), outer.Direction(inner.Up), outer.Point(inner.Origin)};
}

inline Matrix Matrix::Rotate(float degrees) {
  if (degrees == 0) return {};
  const float radians = degrees * 0.017453292f;
  const Vector2 right{std::cos(radians), std::sin(radians)};
  return {right, right.TurnedLeft(), {}};
}

constexpr Rect Matrix::Bounds(const Rect& rect) const {
  const Vector2 corner = Point(rect.LowerLeft());
  const Vector2 wide = Right * rect.Width;
  const Vector2 high = Up * rect.Height;
  const Vector2 low{std::min(wide.X, 0.f) + std::min(high.X, 0.f), std::min(wide.Y, 0.f) + std::min(high.Y, 0.f)};
  const Vector2 top{std::max(wide.X, 0.f) + std::max(high.X, 0.f), std::max(wide.Y, 0.f) + std::max(high.Y, 0.f)};
  return Rect::FromCorners(corner + low, corner + top);
}

constexpr Matrix Matrix::Inverse() const {
  const float area = Area();
  if (area == 0) return {{}, {}, {}};
  const Matrix turned{{Up.Y / area, -Right.Y / area}, {-Up.X / area, Right.X / area}, {}};
  return {turned.Right, turned.Up, -turned.Direction(Origin)};
}

}  // namespace Engine
