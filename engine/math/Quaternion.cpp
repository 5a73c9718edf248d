/*
 * Builds, combines, applies and interpolates rotations stored as quaternions. Rotating a point and
 * reading the angles assume unit length. Slerp restores it, whereas a product is not normalized
 * again.
 */
#include "engine/math/Quaternion.h"

#include <cmath>

namespace Engine {
namespace {

constexpr float DegreesToRadians = 0.017453292f;

// The length must not be zero.
Quaternion Normalized(const Quaternion& q) {
  const float length = std::sqrt(Dot(q, q));
  return {q.X / length, q.Y / length, q.Z / length, q.W / length};
}

}  // namespace

// Uses half the angle because a quaternion acts twice on a point: 90 degrees about Y gives Y = W =
// 0.7071. The axis may have any length that is not close to zero.
Quaternion Quaternion::About(Vector3 axis, float degrees) {
  const float half = degrees * DegreesToRadians / 2;
  const Vector3 turn = axis.Normalized() * std::sin(half);
  return {turn.X, turn.Y, turn.Z, std::cos(half)};
}

Quaternion Quaternion::FromAngles(Vector3 degrees) {
  return About({0, 1, 0}, degrees.Y) * About({1, 0, 0}, degrees.X) * About({0, 0, 1}, degrees.Z);
}

Vector3 Quaternion::Angles() const {
  const auto positive = [](float radians) {
    // atan2 yields -180 to 180 degrees, so -90 becomes 270. A result just below 360 is rounding
    // noise around zero and becomes 0.
    const float degrees = std::fmod(radians / DegreesToRadians + 360, 360.f);
    return degrees > 359.9999f ? 0 : degrees;
  };
  // The rotated Z axis. Its horizontal length is the cosine of the rotation about X.
  const Vector3 forward = *this * Vector3(0, 0, 1);
  // It is never negative, so the angle about X stays within 90 degrees of zero, reported as 0 to
  // 90 or 270 to 360.
  const float ground = std::hypot(forward.X, forward.Z);
  const float aboutX = positive(std::atan2(-forward.Y, ground));
  // Gimbal lock: the rotations about Y and Z coincide.
  if (ground < 1e-4f) return {aboutX, positive(std::atan2(2 * (W * Y - X * Z), 1 - 2 * (Y * Y + Z * Z))), 0};
  return {aboutX, positive(std::atan2(forward.X, forward.Z)),
          positive(std::atan2(2 * (W * Z + X * Y), 1 - 2 * (X * X + Z * Z)))};
}

Quaternion operator*(const Quaternion& a, const Quaternion& b) {
  return {a.W * b.X + a.X * b.W + a.Y * b.Z - a.Z * b.Y, a.W * b.Y + a.Y * b.W + a.Z * b.X - a.X * b.Z,
          a.W * b.Z + a.Z * b.W + a.X * b.Y - a.Y * b.X, a.W * b.W - a.X * b.X - a.Y * b.Y - a.Z * b.Z};
}

// Equals rotation * point * inverse for a unit quaternion, but needs only two cross products.
Vector3 operator*(const Quaternion& rotation, Vector3 point) {
  const Vector3 axis{rotation.X, rotation.Y, rotation.Z};
  const Vector3 sideways = 2 * Cross(axis, point);
  return point + rotation.W * sideways + Cross(axis, sideways);
}

float Dot(const Quaternion& a, const Quaternion& b) {
  return a.X * b.X + a.Y * b.Y + a.Z * b.Z + a.W * b.W;
}

Quaternion Slerp(const Quaternion& a, Quaternion b, float t) {
  float cosine = Dot(a, b);
  // A quaternion and its negation are the same rotation, and the one closer to `a` gives the
  // shorter way round.
  if (cosine < 0) {
    b = {-b.X, -b.Y, -b.Z, -b.W};
    cosine = -cosine;
  }
  float ofA = 1 - t;
  float ofB = t;
  // The angle between nearly equal rotations is numerically unstable, so those are interpolated linearly.
  if (cosine < 0.9995f) {
    const float angle = std::acos(cosine);
    ofA = std::sin(angle * ofA) / std::sin(angle);
    ofB = std::sin(angle * ofB) / std::sin(angle);
  }
  // The linear blend cuts across the arc and comes out slightly too short, so it has to be
  // normalized.
  return Normalized({a.X * ofA + b.X * ofB, a.Y * ofA + b.Y * ofB, a.Z * ofA + b.Z * ofB, a.W * ofA + b.W * ofB});
}

}  // namespace Engine
