/*
 * Checks the scroll position that brings a row to the centre or top of a viewport. The fixture
 * nests row, content and viewport, and the expected fractions are worked out by hand from the 400
 * units of content that do not fit.
 */
#include <gtest/gtest.h>

#include "engine/scene/SceneTree.h"
#include "framework/core/engine/ScrollRectExtensions.h"

namespace Halvik {
namespace {

// A 100 x 100 viewport over 100 x 500 content, scrolled to the bottom.
class ScrollRectExtensionsTest : public testing::Test {
 protected:
  ScrollRectExtensionsTest() { _view.SetContent(&_content); }
  ~ScrollRectExtensionsTest() override { SceneTree::DestroyAll(); }

  // With anchors and pivot at the lower left corner, bottom is simply the distance between the
  // parent's lower edge and the object's.
  static SceneObject& Add(SceneObject* parent, float bottom, float height) {
    SceneObject& object = SceneObject::Create("part", parent);
    object.Rect().SetAnchors({0, 0}, {0, 0});
    object.Rect().SetPivot({0, 0});
    object.Rect().SetSizeDelta({100, height});
    object.Rect().SetAnchoredPosition({0, bottom});
    return object;
  }

  SceneObject& _viewport = Add(nullptr, 30, 100);
  SceneObject& _content = Add(&_viewport, 0, 500);
  ScrollView& _view = _viewport.AddComponent<ScrollView>();
};

TEST_F(ScrollRectExtensionsTest, ComputesThePositionThatShowsARow) {
  SceneObject& row = Add(&_content, 240, 20);
  EXPECT_FLOAT_EQ(ScrollRectExtensions::GetVerticalCenter(_view, row), 0.5f);  // 200 of 400 hidden units
  // The row's top is at 260 and the viewport's at 100, which makes 160 of 400 units.
  EXPECT_FLOAT_EQ(ScrollRectExtensions::GetVerticalTop(_view, row), 0.4f);
  // A centre at 490 would need 440 of 400 units, so the result is capped at 1. The row at 0 would
  // need -40 and gets 0.
  EXPECT_FLOAT_EQ(ScrollRectExtensions::GetVerticalCenter(_view, Add(&_content, 480, 20)), 1);
  EXPECT_FLOAT_EQ(ScrollRectExtensions::GetVerticalCenter(_view, Add(&_content, 0, 20)), 0);
}

TEST_F(ScrollRectExtensionsTest, KeepsThePositionIfTheContentCannotScroll) {
  SceneObject& row = Add(&_content, 240, 20);
  // Content and viewport are both 100 wide, so no width is hidden.
  EXPECT_FLOAT_EQ(ScrollRectExtensions::GetHorizontalCenter(_view, row), _view.NormalizedPosition().X);
  _view.SetContent(nullptr);
  EXPECT_FLOAT_EQ(ScrollRectExtensions::GetVerticalCenter(_view, row), _view.NormalizedPosition().Y);
}

}  // namespace
}  // namespace Halvik
