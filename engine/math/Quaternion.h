#pragma once

#include "engine/math/Vector3.h"

namespace Engine {

// A 3D rotation. X points right, Y up and Z away from the viewer; angles are in degrees.
struct Quaternion {
  float X = 0;
  float Y = 0;
  float Z = 0;
  float W = 1;

  static Quaternion About(Vector3 axis, float degrees);
  // Rotates about Z, then X, then Y.
  static Quaternion FromAngles(Vector3 degrees);

  // The inverse of FromAngles. Each angle is in [0, 360).
  Vector3 Angles() const;
  constexpr Quaternion Inverse() const { return {-X, -Y, -Z, W}; }
  constexpr bool operator==(const Quaternion&) const = default;
};

// Applies `inner` first, then `outer`.
Quaternion operator*(const Quaternion& outer, const Quaternion& inner);
Vector3 operator*(const Quaternion& rotation, Vector3 point);

float Dot(const Quaternion& a, const Quaternion& b);
// Interpolates along the shortest arc at constant speed.
Quaternion Slerp(const Quaternion& a, Quaternion b, float t);

}  // namespace Engine
