/*
 * Tests a scrolling grid that keeps slots just for the entries in view and refills them as the
 * content moves. The fixture joins a scroll view, a cell layout, the loop controller and a
 * snapping component, then records setup calls in Trace and the latest visible range in Range. A
 * test sets the layout first, calls SetupGrid, scrolls or steps frames, and compares the calls,
 * the range and the positions with values worked out from the cell size. The layout is also tested
 * alone, against a search through all cells and for its sizes and offsets.
 */
#include "engine/ui/layout/Fitters.h"
#include "engine/ui/layout/Layout.h"
#include "framework/ui/grids/LoopGridSlotFollower.h"
#include "framework/ui/grids/VirtualGridLayoutGroup.h"
#include "framework/ui/layout/FollowTransformWithinRect.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"
#include "framework/ui/lists/scroll/ScrollRectSnap.h"
#include "tests/engine/controls/ControlTest.h"

namespace Halvik {
namespace {

// Remembers which entry its slot was last set up for, with -1 meaning never. SetUpWhileOn counts
// rows that were already active at their first setup, which would let an unfilled row be seen. It
// is static, so it isn't reset between tests.
class Row : public Component {
 public:
  int Shown = -1;
  static inline int SetUpWhileOn = 0;
};
TYPE(Row, Component) {}

// A 400 x 500 view with 100 x 100 cells.
class LoopGridTest : public ControlTest {
 protected:
  // Runs after the member initializers, so the objects it links already exist. The template has to
  // be complete before a test calls Setup, since the slots are made from it.
  LoopGridTest() {
    Template.Rect().SetSizeDelta({100, 100});
    Template.AddComponent<Row>();
    Refer(Grid, "PrefabTemplate", Template);
    Refer(Grid, "Scroll", View);
    Refer(Grid, "ScrollRectSnap", Pages);
    Pages.Host().SetActive(true);
    Grid.ShowingRange.Add(&Grid, [this](const ShowingRangeEventArg& range) { Range = range; });
  }

  // The content is stretched along the top of the view with its pivot in the upper left, so it
  // grows downwards. Its height comes from the preferred height that the cell layout reports.
  SceneObject& AddContent() {
    SceneObject& content = Add("content", View.Host(), {});
    content.Rect().SetAnchors({0, 1}, {1, 1});
    content.Rect().SetPivot({0, 1});
    content.AddComponent<ContentSizeFitter>().SetVerticalFit(FitMode::PreferredSize);
    View.SetContent(&content);
    View.SetHorizontal(false);
    return content;
  }
  // Slots are reused, so a row that has been shown before is left out of the count of rows set up
  // while active.
  void OnSetup(const InfinityGridElement& element) {
    Row* row = element.GetBehaviourAs<Row>();
    if (row->Host().IsActive() && row->Shown < 0) ++Row::SetUpWhileOn;
    row->Shown = element.Index;
    Trace += std::to_string(element.Index) + " ";
  }
  // Setup takes a tracked object and one of its methods. This one just passes the call on to the
  // fixture.
  struct Listener : Tracked {
    explicit Listener(LoopGridTest& test) : Test(test) {}
    void OnSetup(const InfinityGridElement& element) { Test.OnSetup(element); }
    LoopGridTest& Test;
  };
  // The trace is cleared first, so that it holds the calls of this setup alone.
  void SetupGrid(int count) {
    Trace.clear();
    Grid.Setup<Row>(count, &Screen, &Listener::OnSetup);
  }
  // Empties the trace as it returns it, so each check sees just the calls made since the last one.
  std::string TakeSetupCalls() { return std::exchange(Trace, {}); }
  int LiveSlots() const { return static_cast<int>(Content.Children().size()); }

  // Members are initialized in the order of declaration, and the later ones use View and Content.
  // Moving them would use objects that don't exist yet.
  ScrollRectEx& View = AddBox("view", *Root, {0, 0, 400, 500}, Colors::White).Host().AddComponent<ScrollRectEx>();
  SceneObject& Content = AddContent();
  VirtualGridLayoutGroup& Cells = Content.AddComponent<VirtualGridLayoutGroup>();
  LoopGridController& Grid = Content.AddComponent<LoopGridController>();
  ScrollRectSnap& Pages = View.Host().AddComponent<ScrollRectSnap>();
  SceneObject& Template = SceneObject::Create("row", &SceneTree::Prototypes());
  Listener Screen{*this};
  ShowingRangeEventArg Range;
};

TEST_F(LoopGridTest, RefillsTheRowThatScrollsIntoView) {
  Cells.SetConstraint(GridConstraint::FixedColumnCount, 3);
  SetupGrid(1000);
  // 1000 entries in 3 columns need 334 rows, the last with a single entry. At first 500 / 100 = 5
  // rows show, which are entries 0 to 14.
  EXPECT_EQ(Content.Rect().Height(), 334 * 100);
  EXPECT_EQ(TakeSetupCalls(), "0 1 2 3 4 5 6 7 8 9 10 11 12 13 14 ");
  EXPECT_EQ(Row::SetUpWhileOn, 0);
  const std::uint64_t version = SceneTree::TreeVersion();
  View.SetVelocity({0, 600});
  FrameLoop::Step();
  EXPECT_EQ(TakeSetupCalls(), "15 16 17 ") << "a part of the sixth row shows";
  FrameLoop::Step();
  EXPECT_EQ(TakeSetupCalls(), "");
  EXPECT_GT(SceneTree::TreeVersion(), version);

  View.StopMovement();
  // The scroll range is 33400 - 500 = 32900, so this puts the view 110 below the top. Row 0 has
  // left, row 1 is cut by 10, which puts its top at 510, and row 6 shows in part. That gives
  // entries 3 to 20.
  View.SetNormalizedPositionFast({0, 1 - 110.f / (33400 - 500)});
  FrameLoop::Step();
  EXPECT_EQ(TakeSetupCalls(), "18 19 20 ");
  EXPECT_EQ(std::pair(Range.Min, Range.Max), std::pair(3, 20));
  EXPECT_EQ(Grid.GetElementAtIndex(2), nullptr);
  EXPECT_NEAR(Grid.GetElementAtIndex(3)->Rect().WorldCorners()[1].Y, 510, 0.1f);

  // Scrolls far down and then back faster, so that slots are reused in both directions and many
  // rows are skipped in a frame. A slot in use must still show its own entry.
  for (int frame = 0; frame < 300; ++frame) {
    View.SetVelocity({0, frame < 200 ? 9000.f : -20000.f});
    FrameLoop::Step();
    for (const InfinityGridElement& element : Grid.GetVisibleElements()) {
      if (element.Index < 0) continue;
      ASSERT_EQ(element.GetBehaviourAs<Row>()->Shown, element.Index);
      ASSERT_TRUE(element.Object().IsActive());
    }
  }
  // A view 500 high can touch at most 6 rows of 100, and 6 x 3 columns makes 18 slots.
  EXPECT_EQ(LiveSlots(), 18) << "what fits, and one more row";
}

TEST_F(LoopGridTest, CellsWithinMatchesABruteForceSearch) {
  SceneObject& probe = Add("probe", Content, {});
  SceneObject& window = Add("window", *Root, {130, 40, 140, 250});
  int checked = 0;
  for (const GridConstraint constraint : {GridConstraint::Flexible, GridConstraint::FixedColumnCount}) {
    for (const GridCorner corner : {GridCorner::UpperLeft, GridCorner::LowerRight}) {
      for (const GridAxis axis : {GridAxis::Horizontal, GridAxis::Vertical}) {
        for (const int count : {0, 1, 7, 23}) {
          Cells.SetConstraint(constraint, 3);
          Cells.SetStart(corner, axis);
          Cells.SetSpacing({10, 20});
          Cells.SetPadding({15, 5, 25, 5});
          Cells.SetAlignment(ChildAlignment::MiddleCenter);
          Cells.Setup(count);
          Layout::ForceRebuild(Content);
          int first = -1;
          int seen = 0;
          for (int cell = 0; cell < count; ++cell) {
            // The probe is put into each cell in turn, and its overlap with the window gives the
            // expected range, independent of the arithmetic in CellsWithin.
            Cells.PlaceInCell(probe, cell);
            const auto corners = probe.Rect().WorldCorners();
            if (!Rect::FromCorners(corners[0], corners[2]).Overlaps({130, 40, 140, 250})) continue;
            if (first < 0) first = cell;
            ++seen;
          }
          const auto range = Cells.CellsWithin(window);
          EXPECT_EQ(range.Count, seen) << count;
          // When no cell overlaps, first stays -1, while the range is expected to start at 0 with
          // a count of 0.
          EXPECT_EQ(range.First, std::max(first, 0)) << count;
          checked += seen;
        }
      }
    }
  }
  // Guards against a setup in which hardly any cell meets the window and the comparisons prove
  // nothing.
  EXPECT_GT(checked, 50);
}

TEST_F(LoopGridTest, PlacesChildrenFromAnOffset) {
  Cells.SetConstraint(GridConstraint::FixedColumnCount, 3);
  Cells.SetStart(GridCorner::LowerRight, GridAxis::Horizontal);
  const SceneObject& first = Add("first", Content, {0, 0, 10, 10});
  const SceneObject& second = Add("second", Content, {0, 0, 10, 10});
  Add("third", Content, {0, 0, 10, 10});
  // There are 6 cells and the children start at cell 5, so just the first child gets a place. The
  // other two would need cells 6 and 7 and keep their size. The log counts 5 + 3 = 8 reals.
  VirtualGridLayoutGroupRealizer::SetupGrid(Cells, 6, 5);
  EXPECT_EQ(first.Rect().WorldCorners()[1], (Vector2{0, 500})) << "the last cell, counted from the lower right";
  EXPECT_EQ(first.Rect().Size(), (Vector2{100, 100}));
  EXPECT_EQ(second.Rect().Size(), (Vector2{10, 10}));
  EXPECT_NE(
      Written.find("Real rect transform count > virtual rect transforms count\nVirtuals count: 6\nReals count: 8"),
      std::string::npos)
      << Written;
}

TEST_F(LoopGridTest, CellsTakeTheirSizeFromTheScreenOrFromTheGrid) {
  Cells.SetPadding({15, 5, 25, 5});
  Set(Cells, "_OverrideCellWidth", "UseRectTransformSize");
  Set(Cells, "_OverrideCellHeight", "UseScreenSize");
  Cells.SetLayout();
  // The width is the grid's 400 less the horizontal padding of 15 and 25. The height is the full
  // screen height, from which no padding is taken.
  EXPECT_EQ(Cells.CellSize(), (Vector2{360, 800}));

  // This grid has no parent, and both of its sizes fall back to fixed values instead of the 400 x
  // 800 screen.
  auto& lost = SceneObject::Create("lost").AddComponent<VirtualGridLayoutGroup>();
  Set(lost, "_OverrideCellWidth", "UseScreenSize");
  Set(lost, "_OverrideCellHeight", "UseScreenSize");
  lost.SetLayout();
  EXPECT_EQ(lost.CellSize(), (Vector2{640, 1136}));
}

TEST_F(LoopGridTest, SnapsToWholeRows) {
  Cells.SetConstraint(GridConstraint::FixedColumnCount, 3);
  SetupGrid(10);
  EXPECT_EQ(Pages.GetScreensCount(), 3);
  Grid.Snap(7, true);
  FrameLoop::Step();
  // Entry 7 lies in row 7 / 3 = 2, counted from 0, so the target is a row and not an entry.
  EXPECT_EQ(Pages.CurrentTarget(), 2);
}

TEST_F(LoopGridTest, AHandlerCanCallSetupAgain) {
  Cells.SetConstraint(GridConstraint::FixedColumnCount, 1);
  // Five rows fit, so entry 4 is reached while the first setup is still running. The inner call
  // must win, and the outer one must not go on filling slots for its 100 entries. With 2 entries
  // there is no entry 4, so the recursion ends.
  Grid.SetupObjectEvent.Add(&Grid, [this](const InfinityGridElement& element) {
    if (element.Index == 4) SetupGrid(2);
  });
  SetupGrid(100);
  EXPECT_EQ(std::pair(Range.Min, Range.Max), std::pair(0, 1));
  EXPECT_EQ(Content.GetComponentsInChildren<Row>().size(), 2u) << "no other slot is active";
}

TEST_F(LoopGridTest, LoopsItsEntries) {
  Cells.SetConstraint(GridConstraint::FixedColumnCount, 1);
  Set(Grid, "Looping", "true");
  Set(Grid, "FakeLoopingCount", "3");
  SetupGrid(10);
  // 10 entries in 3 copies, each 100 high.
  EXPECT_EQ(Content.Rect().Height(), 3000);
  Pages.EnableHorizontalSnap(false);
  Grid.Snap(8, true);
  FrameLoop::Step();
  // The range wraps around the end of the list: it runs from 5 to 9 and on to 0, so Min may be
  // greater than Max.
  EXPECT_EQ(std::pair(Range.Min, Range.Max), std::pair(5, 0)) << "of the copy in the middle";
  EXPECT_EQ(Grid.GetCurrentElementIndex(), 8);
}

TEST_F(LoopGridTest, HandlesEmptyListsAndAvoidsRedundantSetup) {
  SetupGrid(0);
  EXPECT_EQ(TakeSetupCalls(), "");
  EXPECT_EQ(Range.Min, -1);
  SetupGrid(3);
  EXPECT_EQ(TakeSetupCalls(), "0 1 2 ");
  SetupGrid(3);
  EXPECT_EQ(TakeSetupCalls(), "0 1 2 ") << "the same handler is called once";
  Wait(0.1);
  EXPECT_EQ(TakeSetupCalls(), "");
  // Forgetting which entry each slot holds forces another setup of the visible entries, though
  // neither the count nor the position has changed.
  Grid.ClearSpawnerIndexCache();
  Wait(0.1);
  EXPECT_EQ(TakeSetupCalls(), "0 1 2 ");
  SetupGrid(1);
  EXPECT_EQ(Range.Max, 0);
  Grid.Clear();
  Wait(0.1);
  EXPECT_EQ(LiveSlots(), 0);
}

TEST_F(LoopGridTest, IsReadyOnTheFirstFrameIfSetUpWhileInactive) {
  View.Host().SetActive(false);
  // Setup runs while the view is inactive, and a single frame after activation must give the final
  // layout. Without a fixed column count, 4 cells fit into 400, so 5 rows show entries 0 to 19 and
  // 10000 entries need 2500 rows.
  SetupGrid(10'000);
  View.Host().SetActive(true);
  FrameLoop::Step();
  EXPECT_EQ(std::pair(Range.Min, Range.Max), std::pair(0, 19));
  EXPECT_EQ(Grid.GetElementAtIndex(0)->Rect().WorldCorners()[1], (Vector2{0, 500}));
  EXPECT_EQ(Content.Rect().Height(), 2500 * 100);
}

TEST_F(LoopGridTest, AMarkerFollowsItsEntryOrStaysAtTheNearestEdge) {
  Cells.SetConstraint(GridConstraint::FixedColumnCount, 1);
  SceneObject& marker = Add("marker", *Root, {0, 0, 20, 20});
  auto& follow = marker.AddComponent<FollowTransformWithinRect>();
  follow.SetAllowedArea(&View.Host());
  auto& follower = SceneObject::Create("follower", Root, false).AddComponent<LoopGridSlotFollower>();
  Refer(follower, "_loopGridController", Grid);
  Refer(follower, "_follow", follow);
  follower.Host().SetActive(true);
  SetupGrid(100);
  const auto markerAt = [&](int index) {
    follower.Setup(index);
    Wait(0.05);
    return marker.Rect().WorldCorners()[0].Y;
  };
  // Slot 2 spans Y 200 to 300. Entry 50 is first far below the view, so the marker rests at 0.
  // After scrolling to the end it is above, and a marker 20 high stops at 500 - 20 = 480.
  EXPECT_EQ(markerAt(2), 250) << "on the middle of its slot";
  EXPECT_EQ(markerAt(50), 0) << "below";
  View.SetVerticalPosition(0);
  EXPECT_EQ(markerAt(50), 480) << "above";
}

}  // namespace
}  // namespace Halvik
