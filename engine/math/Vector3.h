/*
 * Provides a 3D vector with the same per-component arithmetic as Vector2. A Vector2 converts to it
 * implicitly with Z = 0, so flat positions can be used wherever a 3D one is expected, while the
 * way back has to be asked for with Flat, since it loses Z.
 */
#pragma once

#include <cmath>

#include "engine/math/Vector2.h"

namespace Engine {

struct Vector3 {
  float X = 0;
  float Y = 0;
  float Z = 0;

  constexpr Vector3() = default;
  // Z is optional, so {x, y} also makes a vector in the plane Z = 0.
  constexpr Vector3(float x, float y, float z = 0) : X(x), Y(y), Z(z) {}
  constexpr Vector3(Vector2 flat) : X(flat.X), Y(flat.Y) {}

  constexpr Vector2 Flat() const { return {X, Y}; }
  float Length() const { return std::sqrt(X * X + Y * Y + Z * Z); }
  // Returns zero for a near-zero vector.
  Vector3 Normalized() const {
    // The threshold keeps rounding noise from being blown up into a direction, so callers must be
    // prepared for a zero result.
    const float length = Length();
    return length > 1e-5f ? Vector3{X / length, Y / length, Z / length} : Vector3{};
  }

  constexpr Vector3 operator-() const { return {-X, -Y, -Z}; }
  constexpr Vector3& operator+=(Vector3 other) { return *this = {X + other.X, Y + other.Y, Z + other.Z}; }
  constexpr Vector3& operator-=(Vector3 other) { return *this = {X - other.X, Y - other.Y, Z - other.Z}; }
  constexpr bool operator==(const Vector3&) const = default;
};

constexpr Vector3 operator+(Vector3 a, Vector3 b) {
  return {a.X + b.X, a.Y + b.Y, a.Z + b.Z};
}
constexpr Vector3 operator-(Vector3 a, Vector3 b) {
  return {a.X - b.X, a.Y - b.Y, a.Z - b.Z};
}
// Multiplies per component; Dot and Cross are the geometric products.
constexpr Vector3 operator*(Vector3 a, Vector3 b) {
  return {a.X * b.X, a.Y * b.Y, a.Z * b.Z};
}
constexpr Vector3 operator*(Vector3 a, float factor) {
  return {a.X * factor, a.Y * factor, a.Z * factor};
}
constexpr Vector3 operator*(float factor, Vector3 a) {
  return a * factor;
}
constexpr Vector3 operator/(Vector3 a, float divisor) {
  return {a.X / divisor, a.Y / divisor, a.Z / divisor};
}

constexpr float Dot(Vector3 a, Vector3 b) {
  return a.X * b.X + a.Y * b.Y + a.Z * b.Z;
}
// The result is perpendicular to both, and swapping the arguments negates it: X cross Y is Z, Y
// cross X is -Z.
constexpr Vector3 Cross(Vector3 a, Vector3 b) {
  return {a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X};
}
// Values of t outside 0 to 1 extrapolate along the same line.
constexpr Vector3 Lerp(Vector3 a, Vector3 b, float t) {
  return a + (b - a) * t;
}
inline float Distance(Vector3 a, Vector3 b) {
  return (b - a).Length();
}

// "1 0.5 2"; a single number applies to all components.
bool ParseText(std::string_view text, Vector3& value);
std::string WriteText(const Vector3& value);

}  // namespace Engine
