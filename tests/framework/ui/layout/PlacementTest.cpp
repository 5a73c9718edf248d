/*
 * Tests components that place, size or fade elements in relation to others. The tests lay out a
 * few rectangles, step frames so that layout and followers run, and compare the result with exact
 * numbers. The grid calculator and the fader are called directly, without a frame. Several cases
 * change one object step by step, so later checks depend on the state left by earlier ones.
 */
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/layout/GridGroup.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/LineGroup.h"
#include "framework/ui/layout/AdaptiveGridCellResizer.h"
#include "framework/ui/layout/ContentHeight.h"
#include "framework/ui/layout/FollowTransformWithinRect.h"
#include "framework/ui/layout/InParentFitter.h"
#include "framework/ui/layout/TargetFitters.h"
#include "framework/ui/lists/scroll/ElementFader.h"
#include "tests/engine/controls/ControlTest.h"

namespace Halvik {
namespace {

class PlacementTest : public ControlTest {};

TEST_F(PlacementTest, AnElementShrinksToFitItsParent) {
  SceneObject& parent = Add("parent", *Root, {0, 0, 100, 200});
  SceneObject& object = Add("object", parent, {0, 0, 200, 200});
  auto& fitter = object.AddComponent<InParentFitter>();
  FrameLoop::Step();
  // The object is 200 wide in a parent 100 wide, so the scale is 100 / 200. The height fits as it
  // is.
  EXPECT_EQ(object.Rect().Scale().X, 0.5f);
  object.Rect().SetSize({50, 50});
  FrameLoop::Step();
  EXPECT_EQ(object.Rect().Scale().X, 1);
  // The base scale is an upper limit: the object, 60 wide, would fit at full size but must stay at
  // 0.8.
  Set(fitter, "_baseScale", "0.8");
  object.Rect().SetSize({60, 50});
  FrameLoop::Step();
  EXPECT_EQ(object.Rect().Scale().X, 0.8f);
}

TEST_F(PlacementTest, AViewIsAsTallAsItsRowsUpToItsMaximum) {
  SceneObject& card = Add("card", *Root, {0, 0, 200, 10});
  card.AddComponent<VerticalGroup>();
  card.AddComponent<ContentSizeFitter>().SetVerticalFit(FitMode::PreferredSize);
  SceneObject& panel = SceneObject::Create("panel", &card);
  Set(panel.AddComponent<ContentHeight>(), "max", "100");
  SceneObject& view = SceneObject::Create("view", &panel);
  view.Rect().SetAnchors({0, 0}, {1, 1});
  // The view is 6 shorter than the panel, and this inset must be added back when the height of the
  // rows is passed upwards.
  view.Rect().SetSizeDelta({0, -6});
  view.AddComponent<ContentHeight>();
  SceneObject& rows = SceneObject::Create("rows", &view);
  rows.Rect().SetAnchors({0, 1}, {1, 1});
  rows.AddComponent<VerticalGroup>();
  rows.AddComponent<ContentSizeFitter>().SetVerticalFit(FitMode::PreferredSize);
  // One frame per row has to be enough for the new height to travel from the rows through view and
  // panel to the card.
  const auto addRow = [&]() -> SceneObject& {
    SceneObject& row = SceneObject::Create("row", &rows);
    row.AddComponent<LayoutElement>().SetPreferredHeight(40);
    FrameLoop::Step();
    return row;
  };
  addRow();
  EXPECT_EQ(card.Rect().Height(), 46);
  SceneObject& second = addRow();
  EXPECT_EQ(card.Rect().Height(), 86);
  addRow();
  // Three rows need 120 + 6 = 126, which the panel cuts to 100. That leaves 94 for the view, while
  // the rows keep their full height.
  EXPECT_EQ(card.Rect().Height(), 100);
  EXPECT_EQ(view.Rect().Height(), 94);
  EXPECT_EQ(rows.Rect().Height(), 120) << "the rest is reached by scrolling";
  second.SetActive(false);
  FrameLoop::Step();
  EXPECT_EQ(card.Rect().Height(), 86);
}

TEST_F(PlacementTest, AFollowerStaysWithinItsArea) {
  SceneObject& area = Add("area", *Root, {100, 100, 200, 200});
  SceneObject& target = Add("target", *Root, {150, 150, 0, 0});
  SceneObject& object = Add("object", *Root, {0, 0, 50, 50});
  auto& follow = object.AddComponent<FollowTransformWithinRect>();
  follow.SetTarget(&target);
  follow.SetAllowedArea(&area);
  const auto place = [&] {
    FrameLoop::Step();
    return object.Rect().WorldPosition();
  };
  EXPECT_EQ(place(), (Vector2{150, 150}));
  // The area spans 100 to 300 on both axes. X 0 is raised to 100, and since the object is 50 high,
  // Y 290 is lowered to 250.
  target.Rect().SetAnchoredPosition({0, 290});
  EXPECT_EQ(place(), (Vector2{100, 250}));
  follow.ForceSnap(FollowTransformWithinRect::SnapTopOrBottom::Bottom, {});
  EXPECT_EQ(place(), (Vector2{100, 250})) << "what sticks out at the top counts first";
  // Now the object no longer sticks out at the top, so the snap requested before takes effect and
  // pulls it from 150 down to 100.
  target.Rect().SetAnchoredPosition({0, 150});
  EXPECT_EQ(place(), (Vector2{100, 100}));
  object.Rect().SetSize({300, 50});
  target.Rect().SetAnchoredPosition({50, 150});
  // At X 50 the object, 300 wide, would end at 350. Moving its right end to 300 puts its left at
  // 0, outside the area.
  EXPECT_EQ(place(), (Vector2{0, 100})) << "its right end counts when it is too large";
}

TEST_F(PlacementTest, RoundingDoesNotHoldAFollowerAtTheWrongEdge) {
  SceneObject& area = Add("area", *Root, {100, 100, 200, 200});
  SceneObject& object = Add("object", *Root, {100, 0, 50, 50});
  auto& follow = object.AddComponent<FollowTransformWithinRect>();
  follow.SetAllowedArea(&area);
  follow.ForceSnap(FollowTransformWithinRect::SnapTopOrBottom::Bottom, {});
  // After being moved down to the top edge, the object may still stick out by a rounding error. As
  // sticking out at the top takes precedence over the snap, it would then be stuck there. The many
  // fractional positions try to provoke this.
  for (int i = 0; i < 50; ++i) {
    const float bottom = 100 + 3.377f * static_cast<float>(i);
    area.Rect().SetAnchoredPosition({100, bottom});
    object.Rect().SetAnchoredPosition({100, 700});
    FrameLoop::Step();  // moves it down to the top
    FrameLoop::Step();
    EXPECT_NEAR(object.Rect().WorldPosition().Y, area.Rect().WorldPosition().Y, 0.1f) << bottom;
  }
}

TEST_F(PlacementTest, GridsChooseTheLargestCellsThatFit) {
  using Calculator = AdaptiveGridCellSizeCalculator;
  const Calculator calculator(1, 300, 200, false, 0, 0, 0, 0);
  // With 7 square cells, 3 columns give a size of 100 and 3 rows, 300 high, which is too much for
  // 200. With 4 columns the size is 75 and 2 rows take 150.
  EXPECT_EQ(calculator.GetSizeDividerWithSmallestEmptySpace(Calculator::SpacingMode::AlongWidth, 7), 4);
  EXPECT_EQ(calculator.GetCellSize(Calculator::SpacingMode::AlongWidth, 4), (Vector2{75, 75}));
  const Calculator fullLines(1, 300, 200, true, 0, 0, 0, 0);
  // When lines must be full, 7 cells can't be split into 4 columns, so they go into a single line
  // of 7.
  EXPECT_EQ(fullLines.GetSizeDividerWithSmallestEmptySpace(Calculator::SpacingMode::AlongWidth, 7), 7);

  auto& grid = Add("grid", *Root, {0, 0, 300, 200}).AddComponent<GridGroup>();
  for (int i = 0; i < 7; ++i) SceneObject::Create("cell", &grid.Host());
  auto& resizer = SceneObject::Create("resizer", Root, false).AddComponent<AdaptiveGridCellResizer>();
  Refer(resizer, "_grid", grid);
  Refer(resizer, "_gridElementTemplate", Add("shape", *Root, {0, 0, 50, 50}));
  Set(resizer, "_spacingMode", "Best");
  // The zero sets no limit for the width. The height limit of 60 shrinks the 75 x 75 cells to 60 x
  // 60, as the shape of the template is kept.
  Set(resizer, "_maxCellSize", "0 60");
  resizer.Host().SetActive(true);
  resizer.ResizeGrid();
  EXPECT_EQ(grid.CellSize(), (Vector2{60, 60}));
  EXPECT_EQ(grid.ConstraintCount(), 4);

  // A minimum width of 100 would make the square cells 100 high, above the limit of 60, so the two
  // limits conflict.
  Set(resizer, "_minCellSize", "100 0");
  grid.Host().Rect().SetSize({});
  resizer.ResizeGrid();
  EXPECT_NEAR(Distance(grid.CellSize(), {60, 60}), 0, 0.01f)
      << "with an empty area, the maximum size overrides the minimum";
}

TEST_F(PlacementTest, AFitterTakesItsTargetsPreferredSize) {
  SceneObject& target = Add("target", *Root, {});
  target.AddComponent<LayoutElement>().SetPreferredWidth(2500);
  auto& fitter = Add("fitted", *Root, {0, 0, 10, 10}).AddComponent<MinMaxContentSizeFitterWithTarget>();
  Refer(fitter, "_target", target);
  fitter.SetHorizontalFit(FitMode::PreferredSize);
  FrameLoop::Step();
  // The target asks for 2500, but the fitter stops at 1920, a maximum that isn't set here. The
  // height has no fit mode and stays at 10.
  EXPECT_EQ(fitter.Host().Rect().Size(), (Vector2{1920, 10}));
}

TEST_F(PlacementTest, AnElementFadesAsItsMarkerPassesAZone) {
  SceneObject& marker = Add("marker", *Root, {});
  auto& group = Add("faded", *Root, {}).AddComponent<CanvasGroup>();
  auto& fader = SceneObject::Create("fader", Root).AddComponent<ElementFader>();
  Refer(fader, "_fadeStartPosition", Add("start", *Root, {0, 0, 0, 0}));
  Refer(fader, "_fadeEndPosition", Add("end", *Root, {100, 0, 0, 0}));
  Refer(fader, "_currentPositionMarker", marker);
  Refer(fader, "_canvasGroup", group);
  const std::tuple<float, float, bool> cases[] = {
      {25, 0.75f, true}, {75, 0.25f, false}, {-10, 1, true}, {120, 0, false}};
  for (const auto& [place, alpha, takesHits] : cases) {
    marker.Rect().SetAnchoredPosition({place, 0});
    // The scroll value passed is empty each time, so the result has to come from the marker's
    // position.
    fader.OnScrollValueChanged({});
    EXPECT_FLOAT_EQ(group.Alpha(), alpha) << place;
    EXPECT_EQ(group.BlocksRaycasts(), takesHits) << place;
  }
}

}  // namespace
}  // namespace Halvik
