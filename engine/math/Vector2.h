/*
 * Provides a 2D vector as a plain value, with arithmetic that works per component and returns new
 * vectors. It has no constructors, so it is built with braces, and components left out are 0.
 */
#pragma once

#include <cmath>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Engine {

struct Vector2 {
  float X = 0;
  float Y = 0;

  float Length() const { return std::sqrt(X * X + Y * Y); }
  // Returns zero for a near-zero vector.
  Vector2 Normalized() const {
    const float length = Length();
    return length > 1e-5f ? Vector2{X / length, Y / length} : Vector2{};
  }
  // A quarter turn counter-clockwise with Y up: (1, 0) becomes (0, 1).
  constexpr Vector2 TurnedLeft() const { return {-Y, X}; }

  constexpr Vector2 operator-() const { return {-X, -Y}; }
  constexpr Vector2& operator+=(Vector2 other) { return *this = {X + other.X, Y + other.Y}; }
  constexpr Vector2& operator-=(Vector2 other) { return *this = {X - other.X, Y - other.Y}; }
  // Compares exactly, so results that differ by rounding are not equal.
  constexpr bool operator==(const Vector2&) const = default;
};

constexpr Vector2 operator+(Vector2 a, Vector2 b) {
  return {a.X + b.X, a.Y + b.Y};
}
constexpr Vector2 operator-(Vector2 a, Vector2 b) {
  return {a.X - b.X, a.Y - b.Y};
}
// Scales each axis separately; use Dot for the scalar product.
constexpr Vector2 operator*(Vector2 a, Vector2 b) {
  return {a.X * b.X, a.Y * b.Y};
}
constexpr Vector2 operator*(Vector2 a, float factor) {
  return {a.X * factor, a.Y * factor};
}
constexpr Vector2 operator*(float factor, Vector2 a) {
  return a * factor;
}
constexpr Vector2 operator/(Vector2 a, float divisor) {
  return {a.X / divisor, a.Y / divisor};
}

constexpr float Dot(Vector2 a, Vector2 b) {
  return a.X * b.X + a.Y * b.Y;
}
// The signed area spanned by the two vectors, positive if b lies counter-clockwise from a: (1, 0)
// and (0, 1) give 1.
constexpr float Cross(Vector2 a, Vector2 b) {
  return a.X * b.Y - a.Y * b.X;
}
// Does not clamp t, so 1.5 goes half the distance beyond b.
constexpr Vector2 Lerp(Vector2 a, Vector2 b, float t) {
  return a + (b - a) * t;
}
// "800 200"; a single number applies to both components.
bool ParseText(std::string_view text, Vector2& value);
std::string WriteText(const Vector2& value);

// "0 0, 100 50, 200 0"
bool ParseText(std::string_view text, std::vector<Vector2>& value);
std::string WriteText(const std::vector<Vector2>& value);

inline float Distance(Vector2 a, Vector2 b) {
  return (b - a).Length();
}

}  // namespace Engine
