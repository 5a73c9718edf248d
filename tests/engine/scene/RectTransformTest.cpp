/*
 * Checks how anchors, pivot, offsets and size give a rectangle, and how changes of an ancestor or
 * of the parent affect it. A panel lies on a 200 x 100 screen whose lower left corner is the world
 * origin, so expected values can be read as plain coordinates. World positions must be right
 * immediately, while the notice of a new size comes with the next frame.
 */
#include "tests/engine/scene/SceneTest.h"

namespace Engine {
namespace {

class ResizeCounter : public Component {
 public:
  int Resizes = 0;

 protected:
  void OnRectChanged() override { ++Resizes; }
};

// Allows 0.001 on each axis, since rotation and scale bring rounding errors.
void ExpectNear(Vector2 seen, Vector2 wanted) {
  EXPECT_NEAR(seen.X, wanted.X, 1e-3f);
  EXPECT_NEAR(seen.Y, wanted.Y, 1e-3f);
}

}  // namespace

class RectTransformTest : public SceneTest {
 protected:
  RectTransformTest() {
    // With the pivot in the corner, resizing and rotating leave that corner at the origin.
    Screen.SetPivot({0, 0});
    Screen.SetSize({200, 100});
  }
  RectTransform& Screen = SceneObject::Create("screen").Rect();
  // Takes the newest root as its parent, which is the screen created just above; the order of
  // these members must not change.
  SceneObject& Object = SceneObject::Create("panel", SceneTree::Roots().back().get());
  RectTransform& Panel = Object.Rect();
};

TEST_F(RectTransformTest, AnchorsPivotAndOffsetsDetermineTheRect) {
  // The anchors pick a part of the parent, Delta is added to its size, and Position moves the
  // pivot from there. In the third row the upper right corner lies at (200 - 5, 100 - 5), so the
  // lower left is (175, 85). In the fourth the panel stretches with its parent: 200 - 20 = 180 by
  // 100 - 20 = 80.
  const struct {
    Vector2 Min, Max, Pivot, Position, Delta;
    Engine::Rect Wanted;  // in world space
  } cases[] = {
      {{0, 0}, {0, 0}, {0, 0}, {10, 20}, {30, 40}, {10, 20, 30, 40}},
      {{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {0, 0}, {20, 10}, {90, 45, 20, 10}},
      {{1, 1}, {1, 1}, {1, 1}, {-5, -5}, {20, 10}, {175, 85, 20, 10}},
      {{0, 0}, {1, 1}, {0.5f, 0.5f}, {0, 0}, {-20, -20}, {10, 10, 180, 80}},
      {{0, 0}, {1, 0}, {0.5f, 0}, {0, 5}, {0, 30}, {0, 5, 200, 30}},
  };
  for (const auto& place : cases) {
    Panel.SetAnchors(place.Min, place.Max);
    Panel.SetPivot(place.Pivot);
    Panel.SetAnchoredPosition(place.Position);
    Panel.SetSizeDelta(place.Delta);
    EXPECT_EQ(Panel.WorldCorners()[0], place.Wanted.LowerLeft());
    EXPECT_EQ(Panel.WorldCorners()[2], place.Wanted.UpperRight());
    const Vector2 min = Panel.OffsetMin();
    const Vector2 max = Panel.OffsetMax();
    // Moves the panel away and back through its own offsets, which shows that reading and setting
    // them agree.
    Panel.SetOffsets({1, 2}, {3, 4});
    Panel.SetOffsets(min, max);
    EXPECT_EQ(Panel.WorldCorners()[0], place.Wanted.LowerLeft());
    EXPECT_EQ(Panel.Size(), place.Wanted.Size());
  }
}

TEST_F(RectTransformTest, AncestorChangesApplyImmediately) {
  Panel.SetAnchors({0, 0}, {1, 1});
  Panel.SetSizeDelta({});
  RectTransform& inner = SceneObject::Create("inner", &Object).Rect();
  // The panel fills the screen and the inner object sits in its middle.
  ExpectNear(inner.WorldPosition(), {100, 50});
  const std::uint32_t version = inner.Version();
  // Reading the version does not change it; only a change of the transform does, here one made two
  // levels up.
  EXPECT_EQ(inner.Version(), version);
  Screen.SetSize({400, 100});
  ExpectNear(inner.WorldPosition(), {200, 50});
  Screen.SetRotation(90);
  // A quarter turn about the origin takes (200, 50) to (-50, 200).
  ExpectNear(inner.WorldPosition(), {-50, 200});
  EXPECT_NE(inner.Version(), version);
  EXPECT_TRUE(inner.ContainsWorldPoint({-40, 210}));
}

TEST_F(RectTransformTest, ReparentingKeepsTheLocalOrWorldTransform) {
  Screen.SetScale(2);
  Screen.SetRotation(30);
  RectTransform& other = SceneObject::Create("other").Rect();
  other.SetLocalPosition({7, 9});
  other.SetScale({0.5f, 3});
  Panel.SetRotation(15);
  const auto corners = Panel.WorldCorners();
  // Keeps the world corners, although the old parent was scaled and rotated.
  Object.SetParentInPlace(nullptr);
  for (std::size_t corner = 0; corner < 4; ++corner) ExpectNear(Panel.WorldCorners()[corner], corners[corner]);
  // The next parent scales its axes differently. A rotated panel would need a skew to keep its
  // corners there, which rotation and scale alone cannot express.
  Panel.SetRotation(0);
  const auto upright = Panel.WorldCorners();
  // Index 1 is the object "other", the second root after the screen.
  Object.SetParentInPlace(SceneTree::Roots()[1].get());
  for (std::size_t corner = 0; corner < 4; ++corner) ExpectNear(Panel.WorldCorners()[corner], upright[corner]);
  const Vector2 position = Panel.AnchoredPosition();
  // Unlike SetParentInPlace, this keeps the anchored position, so the place in the world may
  // change.
  Object.SetParent(nullptr);
  EXPECT_EQ(Panel.AnchoredPosition(), position);
}

TEST_F(RectTransformTest, OnRectChangedFiresOnlyOnResize) {
  Panel.SetAnchors({0, 0}, {1, 1});
  ResizeCounter& counter = Object.AddComponent<ResizeCounter>();
  // Lets the notices caused by the setup arrive before the counter is reset.
  FrameLoop::Step();
  counter.Resizes = 0;
  Panel.SetAnchoredPosition({5, 5});
  FrameLoop::Step();
  EXPECT_EQ(counter.Resizes, 0);
  // The panel's own values stay the same; its size changes only through the stretched anchors.
  Screen.SetSize({300, 100});
  FrameLoop::Step();
  EXPECT_EQ(counter.Resizes, 1) << "stretched by its parent";
}

}  // namespace Engine
