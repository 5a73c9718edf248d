#pragma once

#include "engine/math/Vector3.h"

namespace Engine {

// A rotation in space. X points right, Y up, Z away from the viewer; angles are in degrees.
struct Quaternion {
  float X = 0;
  float Y = 0;
  float Z = 0;
  float W = 1;

  static Quaternion About(Vector3 axis, float degrees);
  // Turned about Z first, then about X, then about Y.
  static Quaternion FromAngles(Vector3 degrees);
  // Z looks along `forward`, Y leans towards `up`. No direction gives no rotation.
  static Quaternion Looking(Vector3 forward, Vector3 up = {0, 1, 0});

  // The angles that FromAngles takes, each from 0 to below 360.
  Vector3 Angles() const;
  constexpr Quaternion Inverse() const { return {-X, -Y, -Z, W}; }
  constexpr bool operator==(const Quaternion&) const = default;
};

// First the inner rotation, then the outer one.
Quaternion operator*(const Quaternion& outer, const Quaternion& inner);
Vector3 operator*(const Quaternion& rotation, Vector3 point);

float Dot(const Quaternion& a, const Quaternion& b);
// Along the shorter way, at even speed.
Quaternion Slerp(const Quaternion& a, Quaternion b, float t);

}  // namespace Engine
