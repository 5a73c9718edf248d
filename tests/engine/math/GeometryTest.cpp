/*
 * Checks rectangles, matrices, quaternions and paths against values that can be worked out by
 * hand. The PrintTo overloads stand in the namespace of the types, where GoogleTest finds them by
 * argument-dependent lookup, so a failure shows coordinates. Results that suffer from rounding are
 * compared by distance.
 */
#include <ostream>

#include <gtest/gtest.h>

#include "engine/math/Matrix.h"
#include "engine/math/Path.h"
#include "engine/math/Quaternion.h"

namespace Engine {

void PrintTo(const Vector2& v, std::ostream* out) {
  *out << "(" << v.X << ", " << v.Y << ")";
}
void PrintTo(const Vector3& v, std::ostream* out) {
  *out << "(" << v.X << ", " << v.Y << ", " << v.Z << ")";
}
void PrintTo(const Rect& r, std::ostream* out) {
  *out << "(" << r.X << ", " << r.Y << "; " << r.Width << " x " << r.Height << ")";
}

namespace {

// Passes when the two points are less than 0.001 apart.
#define EXPECT_NEAR_TO(a, b) EXPECT_LT(Distance(a, b), 1e-3f) << testing::PrintToString(a)

TEST(Rect, ComputesIntersectionAndUnion) {
  const Rect a{0, 0, 10, 10};
  // In x, 5..15 is cut to 5..10; in y, -5..5 is cut to 0..5.
  EXPECT_EQ(a.Intersection({5, -5, 10, 10}), (Rect{5, 0, 5, 5}));
  EXPECT_TRUE(a.Intersection({20, 20, 5, 5}).IsEmpty());
  EXPECT_FALSE(a.Overlaps({10, 0, 5, 5})) << "neighbours share an edge only";
  // The right edge grows to 20 + 1 = 21, while the other's top at 6 stays below 10.
  EXPECT_EQ(a.Union({20, 5, 1, 1}), (Rect{0, 0, 21, 10}));
  EXPECT_EQ(a.Union({50, 50, 0, 0}), a) << "an empty one adds nothing";
}

TEST(Matrix, TransformsAndInverts) {
  // Scaling comes first, then rotation, then the move: the child's origin (10, 0) becomes (20, 0),
  // then (0, 20), then (100, 70).
  const Matrix parent = Matrix::Compose({100, 50}, 90, {2, 2});
  const Matrix child = parent * Matrix::Move({10, 0});
  EXPECT_NEAR_TO(child.Point({0, 0}), (Vector2{100, 70}));
  EXPECT_NEAR_TO(child.Inverse().Point(child.Point({3, 4})), (Vector2{3, 4}));
  // The 10 x 20 box grows to 20 x 40 and turns to cover x -40..0 and y 0..20, so its lower left
  // corner moves to (60, 50).
  EXPECT_NEAR_TO(parent.Bounds({0, 0, 10, 20}).LowerLeft(), (Vector2{60, 50}));
  EXPECT_FLOAT_EQ(parent.Zoom(), 2);
  EXPECT_EQ(Matrix::Scale(0).Inverse().Point({5, 5}), Vector2{})
      << "a panel scaled to nothing must not give infinities";
}

TEST(Quaternion, RotatesInTheExpectedDirection) {
  // A quarter turn about each axis fixes the sign of the rotation.
  EXPECT_NEAR_TO(Quaternion::FromAngles({0, 0, 90}) * Vector3(1, 0, 0), Vector3(0, 1, 0));
  EXPECT_NEAR_TO(Quaternion::FromAngles({0, 90, 0}) * Vector3(0, 0, 1), Vector3(1, 0, 0));
  EXPECT_NEAR_TO(Quaternion::FromAngles({90, 0, 0}) * Vector3(0, 0, 1), Vector3(0, -1, 0));
}

TEST(Quaternion, RoundTripsEulerAngles) {
  // At 90 and 270 degrees about X the other two axes coincide and only their combination is
  // defined; the expected angles put all of it into Y.
  for (Vector3 angles : {Vector3(10, 200, 300), Vector3(0, 0, 90), Vector3(90, 30, 0), Vector3(270, 30, 0)}) {
    EXPECT_NEAR_TO(Quaternion::FromAngles(angles).Angles(), angles);
  }
}

TEST(Quaternion, SlerpTakesTheShortestArc) {
  // From 350 to 30 is 40 degrees across zero, so the middle is 10; the long way round would give
  // 190.
  const Quaternion half = Slerp(Quaternion::FromAngles({0, 0, 350}), Quaternion::FromAngles({0, 0, 30}), 0.5f);
  EXPECT_NEAR_TO(half.Angles(), Vector3(0, 0, 10));
}

TEST(Path, PassesThroughItsPointsAtConstantSpeed) {
  // The distances of 100, 10 and 200 are uneven on purpose. Equal time for each stretch would make
  // the speed differ about twentyfold.
  const Path path({{0, 0}, {100, 0}, {110, 0}, {110, 200}});
  EXPECT_NEAR_TO(path.At(0), Vector3(0, 0));
  EXPECT_NEAR_TO(path.At(1), Vector3(110, 200));
  float shortest = 1e9f;
  float longest = 0;
  for (int i = 0; i < 50; ++i) {
    const float step = Distance(path.At(i / 50.f), path.At((i + 1) / 50.f));
    shortest = std::min(shortest, step);
    longest = std::max(longest, step);
  }
  EXPECT_LT(longest, shortest * 1.5f) << "the speed must be roughly constant";
  // A single point has no stretch to follow, so the path stays there.
  EXPECT_NEAR_TO(Path({{5, 5}}).At(0.5f), Vector3(5, 5));
}

}  // namespace
}  // namespace Engine
