/*
 * Tests how layout groups, fitters and grids place their children, and how many passes they need
 * for it. Tests build a small tree, let FrameLoop::Step, Layout::RebuildMarked or
 * Layout::ForceRebuild lay it out, and compare positions relative to the parent. LayoutProbe
 * counts the passes that reach it, which guards against rebuilding clean layouts or the same one
 * twice in a frame. Changes to sizes, text or children normally take effect at the next of these
 * calls, so a check has to come after it.
 */
#include "engine/ui/graphic/Label.h"
#include "engine/ui/layout/Fitters.h"
#include "engine/ui/layout/GridGroup.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/LineGroup.h"
#include "tests/engine/ui/UiTest.h"

namespace Engine {
namespace {

class LayoutTest : public UiTest {
 protected:
  // The height is fixed at 10 so that tests of widths still have a definite height. The caller
  // gets the object and can fetch its LayoutElement to change it later.
  static SceneObject& AddElement(SceneObject& parent, float min, float preferred, float flexible) {
    SceneObject& object = SceneObject::Create("element", &parent);
    auto& element = object.AddComponent<LayoutElement>();
    element.SetMinWidth(min);
    element.SetPreferredWidth(preferred);
    element.SetFlexibleWidth(flexible);
    element.SetPreferredHeight(10);
    return object;
  }
  // Returns each child's left edge, relative to the parent's, and its width.
  static std::string Columns(const SceneObject& parent) {
    std::string text;
    for (const auto& child : parent.Children()) {
      const float left = child->Rect().WorldCorners()[0].X - parent.Rect().WorldCorners()[0].X;
      // Rounding to whole units keeps float noise out of the compared text. Each entry ends in a
      // space, the last one too, so expected texts need it as well.
      text += std::to_string(std::lround(left)) + "+" + std::to_string(std::lround(child->Rect().Width())) + " ";
    }
    return text;
  }
  static Vector2 UpperLeft(const SceneObject& child) {
    // Corner 1 is the upper left one. World Y grows upwards, so it is negated below to make the
    // result count downwards from the parent's top.
    const Vector2 corner = child.Rect().WorldCorners()[1] - child.Parent()->Rect().WorldCorners()[1];
    return {std::round(corner.X), std::round(-corner.Y)};
  }
};

// Counts layout passes.
class LayoutProbe : public Component, public ILayoutElement {
 public:
  // Counting relies on the layout asking for the horizontal input once in each pass.
  void CalculateLayoutInputHorizontal() override { ++Count; }
  float PreferredWidth() const override { return 10; }
  int Count = 0;
};

TEST_F(LayoutTest, LineGroupsDistributeSpace) {
  SceneObject& row = Add("row", *Root, {0, 0, 100, 20});
  auto& group = row.AddComponent<HorizontalGroup>();
  group.SetPadding({5, 0, 5, 0});
  group.SetSpacing(10);
  AddElement(row, 10, 30, 0);
  AddElement(row, 10, 20, 0);
  // Padding takes 5 on the left and right, and spacing takes 10. The preferred widths 30 and 20
  // therefore need 70 in all. At 100, alignment to the right starts at 100 - 5 - 60 = 35, while
  // expanding gives each child 15 of the spare 30. At 55, 35 remain for children that need 20 and
  // prefer 50, so each gets half of the way from its minimum to its preference: 20 and 15. At 20
  // the minimum widths stay and the row overflows.
  const struct {
    std::string_view Because;
    float Width;
    ChildAlignment Align;
    bool Expands;
    std::string_view Columns;
  } cases[] = {
      {"all get what they prefer", 70, ChildAlignment::UpperLeft, false, "5+30 45+20 "},
      {"room that nobody asked for stays empty", 100, ChildAlignment::UpperRight, false, "35+30 75+20 "},
      {"or is shared", 100, ChildAlignment::UpperLeft, true, "5+45 60+35 "},
      {"with too little each gives up the same part", 55, ChildAlignment::UpperLeft, false, "5+20 35+15 "},
      {"but never what it needs", 20, ChildAlignment::UpperLeft, false, "5+10 25+10 "},
  };
  for (const auto& c : cases) {
    row.Rect().SetWidth(c.Width);
    group.SetAlignment(c.Align);
    group.SetExpands(c.Expands, false);
    Layout::RebuildMarked();
    EXPECT_EQ(Columns(row), c.Columns) << c.Because;
  }
}

TEST_F(LayoutTest, SkipsInactiveAndIgnoredChildren) {
  SceneObject& row = Add("row", *Root, {0, 0, 100, 20});
  row.AddComponent<HorizontalGroup>();
  SceneObject& first = AddElement(row, 0, 20, 0);
  SceneObject& second = AddElement(row, 0, 20, 0);
  SceneObject& third = AddElement(row, 0, 20, 0);
  FrameLoop::Step();
  EXPECT_EQ(UpperLeft(third).X, 40);
  first.SetActive(false);
  FrameLoop::Step();
  EXPECT_EQ(UpperLeft(third).X, 20);
  second.GetComponent<LayoutElement>()->SetIgnoresLayout(true);
  FrameLoop::Step();
  EXPECT_EQ(UpperLeft(third).X, 0);
  // The order is now third, first, second. As second is still ignored, first comes right after
  // third's 20.
  third.SetSiblingIndex(0);
  first.SetActive(true);
  FrameLoop::Step();
  EXPECT_EQ(UpperLeft(first).X, 20);
}

TEST_F(LayoutTest, EmptyChildrenTakeNoSpacingOnRequest) {
  SceneObject& row = Add("row", *Root, {0, 0, 100, 20});
  auto& group = row.AddComponent<HorizontalGroup>();
  group.SetSpacing(10);
  AddElement(row, 0, 20, 0);
  SceneObject& list = AddElement(row, 0, 0, 0);
  AddElement(row, 0, 20, 0);
  FrameLoop::Step();
  // The empty child has a gap on both sides, so the last one starts at 20 + 10 + 0 + 10 = 40.
  // Skipping it leaves one gap and 30.
  EXPECT_EQ(Columns(row), "0+20 30+0 40+20 ");
  group.SetSkipsEmpty(true);
  FrameLoop::Step();
  EXPECT_EQ(UpperLeft(*row.Children().back()).X, 30);
  // A child with some width counts again, and both gaps return: 20 + 10 + 5 + 10 = 45.
  list.GetComponent<LayoutElement>()->SetPreferredWidth(5);
  FrameLoop::Step();
  EXPECT_EQ(Columns(row), "0+20 30+5 45+20 ");
}

TEST_F(LayoutTest, NestedGroupsGrowWithTheirText) {
  SceneObject& column = Add("column", *Root, {0, 0, 100, 10});
  column.AddComponent<VerticalGroup>();
  column.AddComponent<ContentSizeFitter>().SetVerticalFit(FitMode::PreferredSize);
  SceneObject& row = SceneObject::Create("row", &column);
  row.AddComponent<HorizontalGroup>();
  Label& label = SceneObject::Create("text", &row).AddComponent<Label>();
  label.SetText("one");
  FrameLoop::Step();
  const float line = column.Rect().Height();
  EXPECT_GT(line, 15);
  label.SetText("one two three four five six seven");
  // One step must be enough although the text's height depends on its width: the row has to get
  // its width before the label can report how many lines it wraps into.
  FrameLoop::Step();
  EXPECT_GT(column.Rect().Height(), 2 * line - 1) << "the text wraps in the width that is left to it";
  EXPECT_LE(label.Host().Rect().Width(), 100);
  EXPECT_EQ(label.Host().Rect().Height(), column.Rect().Height());
}

TEST_F(LayoutTest, GridsFillFromAnyCorner) {
  SceneObject& grid = Add("grid", *Root, {0, 0, 70, 100});
  auto& group = grid.AddComponent<GridGroup>();
  group.SetCellSize({20, 30});
  group.SetSpacing({5, 10});
  for (int i = 0; i < 4; ++i) SceneObject::Create("cell", &grid);
  const struct {
    GridConstraint Constraint;
    int Count;
    GridCorner Corner;
    GridAxis Axis;
    // The expected upper left corner of the fourth cell. With 70 of width, three columns fit
    // exactly (3 * 20 + 2 * 5), so the flexible grid puts it first in the second row, at {0, 40}.
    // A single row puts it at 3 * 25 = 75, outside the grid. Starting at the lower right, two
    // columns fill towards the upper left, where the last cell lands at {0, 0}.
    Vector2 Last;
  } cases[] = {
      {GridConstraint::Flexible, 0, GridCorner::UpperLeft, GridAxis::Horizontal, {0, 40}},
      {GridConstraint::FixedColumnCount, 2, GridCorner::UpperLeft, GridAxis::Horizontal, {25, 40}},
      {GridConstraint::FixedRowCount, 1, GridCorner::UpperLeft, GridAxis::Vertical, {75, 0}},
      {GridConstraint::FixedColumnCount, 2, GridCorner::LowerRight, GridAxis::Horizontal, {0, 0}},
  };
  for (const auto& c : cases) {
    group.SetConstraint(c.Constraint, c.Count);
    group.SetStart(c.Corner, c.Axis);
    Layout::RebuildMarked();
    EXPECT_EQ(UpperLeft(*grid.Children().back()), c.Last) << NameOf(c.Constraint) << ' ' << NameOf(c.Corner);
  }
  // The last case still applies: two columns take 20 + 5 + 20 = 45 and two rows 30 + 10 + 30 = 70.
  EXPECT_EQ(Layout::PreferredSize(grid), (Vector2{45, 70}));
}

TEST_F(LayoutTest, RebuildsOnlyDirtyLayouts) {
  SceneObject& first = Add("first", *Root, {0, 0, 100, 20});
  first.AddComponent<HorizontalGroup>();
  auto& asked = SceneObject::Create("asked", &first).AddComponent<LayoutProbe>();
  SceneObject& second = Add("second", *Root, {0, 50, 100, 20});
  second.AddComponent<HorizontalGroup>();
  auto& idle = SceneObject::Create("idle", &second).AddComponent<LayoutProbe>();
  FrameLoop::Step();
  // The first step lays out everything new, so counting starts after it.
  asked.Count = idle.Count = 0;
  FrameLoop::Step();
  EXPECT_EQ(asked.Count, 0);
  // Marking both the child and its group must still lead to one pass, as the group's layout covers
  // the child.
  Layout::MarkDirty(asked.Host());
  Layout::MarkDirty(first);
  FrameLoop::Step();
  EXPECT_EQ(asked.Count, 1);
  EXPECT_EQ(idle.Count, 0);
}

TEST_F(LayoutTest, NestedGroupsNeedOnlyOnePass) {
  SceneObject& outer = Add("outer", *Root, {0, 0, 100, 100});
  outer.AddComponent<VerticalGroup>().SetExpands(true, true);
  SceneObject& inner = SceneObject::Create("inner", &outer);
  inner.AddComponent<HorizontalGroup>();
  auto& probe = SceneObject::Create("probe", &inner).AddComponent<LayoutProbe>();
  FrameLoop::Step();
  probe.Count = 0;
  // The new width also resizes the inner group during the pass, and that must not start another
  // one.
  outer.Rect().SetWidth(80);
  FrameLoop::Step();
  EXPECT_EQ(probe.Count, 1);
  EXPECT_EQ(inner.Rect().Width(), 80);
}

TEST_F(LayoutTest, FittingContentNeedsOnlyOnePass) {
  SceneObject& list = Add("list", *Root, {0, 0, 100, 10});
  list.AddComponent<VerticalGroup>();
  list.AddComponent<ContentSizeFitter>().SetVerticalFit(FitMode::PreferredSize);
  AddElement(list, 0, 20, 0);
  auto& probe = SceneObject::Create("probe", &list).AddComponent<LayoutProbe>();
  FrameLoop::Step();
  EXPECT_EQ(probe.Count, 1);
  // The element's height is 10 and the probe adds none, so the second element brings the list to
  // 20.
  EXPECT_EQ(list.Rect().Height(), 10);
  AddElement(list, 0, 20, 0);
  probe.Count = 0;
  FrameLoop::Step();
  EXPECT_EQ(probe.Count, 1);
  EXPECT_EQ(list.Rect().Height(), 20);
  list.Rect().SetHeight(70);
  FrameLoop::Step();
  EXPECT_EQ(list.Rect().Height(), 20) << "the size was changed from outside";
}

TEST_F(LayoutTest, ARowMakesRoomForChildrenThatFitThemselves) {
  SceneObject& row = Add("row", *Root, {0, 0, 200, 20});
  // The row only places its children and leaves their sizes alone, so the first one's fitter
  // decides its own width. The second can be placed only once that width is known, within the same
  // step.
  row.AddComponent<HorizontalGroup>().SetControlsSize(false, false);
  SceneObject& first = SceneObject::Create("first", &row);
  first.AddComponent<HorizontalGroup>();
  first.AddComponent<ContentSizeFitter>().SetHorizontalFit(FitMode::PreferredSize);
  LayoutElement& content = *AddElement(first, 0, 30, 0).GetComponent<LayoutElement>();
  SceneObject::Create("second", &row).Rect().SetWidth(10);
  FrameLoop::Step();
  EXPECT_EQ(Columns(row), "0+30 30+10 ");
  content.SetPreferredWidth(50);
  FrameLoop::Step();
  EXPECT_EQ(Columns(row), "0+50 50+10 ");
}

TEST_F(LayoutTest, ExpandingChildrenDoesNotMakeTheRowFlexible) {
  SceneObject& column = Add("column", *Root, {0, 0, 100, 100});
  column.AddComponent<VerticalGroup>();
  SceneObject& row = SceneObject::Create("row", &column);
  row.AddComponent<HorizontalGroup>().SetExpands(false, true);
  AddElement(row, 0, 20, 0).GetComponent<LayoutElement>()->SetPreferredHeight(30);
  SceneObject& lower = AddElement(row, 0, 20, 0);
  FrameLoop::Step();
  // The row's height comes from its tallest child, 30, and the lower one is stretched from 10 to
  // it. If stretching made the row flexible, the column would hand it the spare room up to 100.
  EXPECT_EQ(lower.Rect().Height(), 30);
  EXPECT_EQ(row.Rect().Height(), 30);
}

TEST_F(LayoutTest, ForceRebuildLaysOutASubtreeImmediately) {
  SceneObject& panel = Add("panel", *Root, {0, 0, 100, 100});
  SceneObject& between = Add("between", panel, {0, 0, 100, 100});
  SceneObject& row = Add("row", between, {0, 0, 100, 20});
  row.AddComponent<HorizontalGroup>();
  AddElement(row, 0, 20, 0);
  SceneObject& last = AddElement(row, 0, 20, 0);
  // Neither the panel nor the object below it has a layout group, so the rebuild has to search
  // deeper to reach the row. No frame is run.
  Layout::ForceRebuild(panel);
  EXPECT_EQ(UpperLeft(last).X, 20);
}

TEST_F(LayoutTest, KeepsTheAspectRatio) {
  SceneObject& frame = Add("frame", *Root, {0, 0, 100, 50});
  SceneObject& picture = SceneObject::Create("picture", &frame);
  auto& fitter = picture.AddComponent<AspectRatioFitter>();
  FrameLoop::Step();
  // The default ratio is 1 and the default mode fits inside, so the shorter side of the frame
  // decides: 50 of 100 x 50.
  EXPECT_EQ(picture.Rect().Size(), (Vector2{50, 50}));
  frame.Rect().SetSize({40, 80});
  FrameLoop::Step();
  EXPECT_EQ(picture.Rect().Size(), (Vector2{40, 40}));
  fitter.SetMode(AspectMode::EnvelopeParent);
  // Covering the frame takes the longer side, 80. Setting the mode takes effect without a step.
  EXPECT_EQ(picture.Rect().Size(), (Vector2{80, 80}));
}

TEST_F(LayoutTest, AnAspectRatioSettlesDespiteRounding) {
  SceneObject& frame = Add("frame", *Root, {0, 0, 1080, 1920});
  SceneObject& picture = SceneObject::Create("picture", &frame);
  auto& fitter = picture.AddComponent<AspectRatioFitter>();
  fitter.SetAspectRatio(0.5625f);
  fitter.SetMode(AspectMode::EnvelopeParent);
  // Here the width decides, as the frame is wider than the ratio. For 1500 pixels it is 1500 /
  // scale = 1406.25, and the height is 1406.25 / 0.5625 = 2500. Many of the widths aren't exact
  // floats after scaling, and each has to settle in one step.
  for (float pixels = 1500; pixels < 1560; ++pixels) {
    const float scale = 2048 / 1920.f;
    frame.Rect().SetSize(Vector2{pixels, 2048} / scale);
    FrameLoop::Step();
    EXPECT_NEAR(picture.Rect().Height(), pixels / scale / 0.5625f, 0.1f);
  }
}

}  // namespace
}  // namespace Engine
