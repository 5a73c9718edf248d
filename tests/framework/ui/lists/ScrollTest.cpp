/*
 * Drives nested scroll views and their page snapping with simulated pointer input and checks where
 * the contents come to rest. A horizontal pager holds the pages, and a vertical list lies on the
 * middle one, so a drag can belong to either. Content moves as frames run, which is why the tests
 * step or wait after a request before they read its result. Snap events are appended to a shared
 * text, so that their order can be compared as well as the final position.
 */
#include "engine/ui/layout/LayoutElement.h"
#include "framework/ui/lists/scroll/ReParentClip.h"
#include "framework/ui/lists/scroll/ResizeableRectTransform.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"
#include "framework/ui/lists/scroll/ScrollRectSnap.h"
#include "tests/engine/controls/ControlTest.h"

namespace Halvik {
namespace {

// A pager with three window-wide pages. The second contains a long list.
class ScrollTest : public ControlTest {
 protected:
  // The handlers are attached before the first frame runs, so the trace begins with the initial
  // target, "0; ".
  ScrollTest() {
    Pages.OnDragEndIndexEvent.Add(&Pages, [this](int index) { Trace += "end " + std::to_string(index) + "; "; });
    Pages.TargetIndexChangedEvent.Add(&Pages, [this](int index) { Trace += std::to_string(index) + "; "; });
    FrameLoop::Step();
  }

  // Anchors and pivot sit in the top left corner, so the content starts at (0, 0), moves to
  // negative X when scrolled right and to positive Y when scrolled down. An axis can scroll only
  // if the content exceeds the view in that direction.
  ScrollRectEx& AddView(SceneObject& parent, const Rect& place, Vector2 contentSize) {
    SceneObject& object = AddBox("view", parent, place, Colors::White).Host();
    auto& view = object.AddComponent<ScrollRectEx>();
    SceneObject& content = Add("content", object, {});
    content.Rect().SetAnchors({0, 1}, {0, 1});
    content.Rect().SetPivot({0, 1});
    content.Rect().SetSizeDelta(contentSize);
    view.SetContent(&content);
    view.SetHorizontal(contentSize.X > place.Width);
    view.SetVertical(contentSize.Y > place.Height);
    return view;
  }
  ScrollRectSnap& AddPages() {
    for (int page = 0; page < 3; ++page) {
      Add("page" + std::to_string(page), *Pager.Content(), {400.f * static_cast<float>(page), 0, 400, 800});
    }
    auto& snap = Pager.Host().AddComponent<ScrollRectSnap>();
    Pager.ValueChanged.Add(&snap, &ScrollRectSnap::OnScrollValueChanged);
    return snap;
  }
  float PagerAt() const { return -Pager.Content()->Rect().AnchoredPosition().X; }
  float ListAt() const { return List.Content()->Rect().AnchoredPosition().Y; }

  // Order matters: members are initialized from top to bottom, AddPages needs the pager, and the
  // list is placed on a page that AddPages creates.
  ScrollRectEx& Pager = AddView(*Root, {0, 0, 400, 800}, {1200, 800});
  ScrollRectSnap& Pages = AddPages();
  ScrollRectEx& List = AddView(*Pager.Content()->Children()[1], {0, 0, 400, 800}, {400, 4000});
};

TEST_F(ScrollTest, SnapsToTheNearestOrRequestedPage) {
  EXPECT_EQ(Pages.GetScreensCount(), 3);

  Down({300, 400});
  Move({200, 400});
  Wait(0.4);  // too slow for a swipe
  // The finger has now travelled 240 of 400 units, past the middle between two pages, so page 1 is
  // the nearest.
  Move({60, 400});
  Up({60, 400});
  EXPECT_TRUE(Pages.IsLerping());
  EXPECT_FALSE(Pager.HasInertia()) << "nothing else moves it";
  Wait(0.3);
  EXPECT_FLOAT_EQ(PagerAt(), 400);
  EXPECT_TRUE(Pager.HasInertia());
  EXPECT_EQ(Trace, "0; 1; end 1; ");

  Trace.clear();
  Pages.Snap(0);
  // Both requests come before the next frame. The second overwrites the first, so page 0 leaves no
  // event in the trace.
  Pages.Snap(2);
  EXPECT_FLOAT_EQ(PagerAt(), 400) << "it waits for the frame's layout";
  Wait(0.1);
  EXPECT_GT(PagerAt(), 420);
  EXPECT_LT(PagerAt(), 780);
  Wait(0.25);
  EXPECT_FLOAT_EQ(PagerAt(), 800);
  EXPECT_EQ(Trace, "2; end 2; ") << "the last request wins";

  Pages.Snap(Pager.Content()->Children()[1].get(), true);
  FrameLoop::Step();
  EXPECT_FLOAT_EQ(PagerAt(), 400);
  EXPECT_EQ(Pages.GetCenteredObject(), Pager.Content()->Children()[1].get());
  Pages.Snap(7, true);
  FrameLoop::Step();
  EXPECT_FLOAT_EQ(PagerAt(), 400) << "there is no such page";
}

TEST_F(ScrollTest, TheWheelTurnsOnePageAtATime) {
  Set(Pages, "_useWheel", "true");
  // The pager's own wheel scrolling is off, and the list, which would lie under the pointer on
  // page 1, is inactive. Only the snap component is left to turn pages.
  Set(Pager, "wheelStep", "0");
  List.Host().SetActive(false);
  const auto turn = [](float steps) {
    Window().Post(WheelEvent{.Position = {200, 400}, .Steps = {0, steps}});
    FrameLoop::Step();
  };
  turn(-1);
  turn(-1);  // the same flick
  Wait(0.4);
  EXPECT_FLOAT_EQ(PagerAt(), 400);
  turn(1);
  Wait(0.4);
  EXPECT_FLOAT_EQ(PagerAt(), 0);
}

// Nothing has woken while the panel is inactive, so the request must be kept until activation. The
// content exceeds the view by 800 - 400 = 400, so the second page, at 400, is the end of the
// range: position 1.
TEST_F(ScrollTest, CanSnapBeforeAwake) {
  SceneObject& panel = SceneObject::Create("panel", Root, false);
  ScrollRectEx& view = AddView(panel, {0, 0, 400, 800}, {800, 800});
  Add("first", *view.Content(), {0, 0, 400, 800});
  view.Host().AddComponent<ScrollRectSnap>().Snap(&Add("second", *view.Content(), {400, 0, 400, 800}), true);
  panel.SetActive(true);
  FrameLoop::Step();
  EXPECT_FLOAT_EQ(view.NormalizedPosition().X, 1);
}

TEST_F(ScrollTest, AnInterruptedDragEndsOnAPage) {
  Down({380, 400});
  Move({80, 400});
  // The view is switched off in mid-drag and the finger is lifted meanwhile. 300 of 400 units were
  // covered, hence page 1 is the nearest.
  Pager.Host().SetActive(false);
  Up({80, 400});
  Pager.Host().SetActive(true);
  FrameLoop::Step();
  EXPECT_FLOAT_EQ(PagerAt(), 400);
  EXPECT_TRUE(Trace.ends_with("end 1; ")) << Trace;
}

TEST_F(ScrollTest, StaysOnItsPageWhenTheWindowIsResized) {
  Pages.Snap(2, true);
  FrameLoop::Step();
  Pager.Host().Rect().SetSize({500, 800});
  Pager.Content()->Rect().SetSize({1500, 800});
  for (int page = 0; page < 3; ++page) {
    RectTransform& rect = Pager.Content()->Children()[static_cast<std::size_t>(page)]->Rect();
    rect.SetSize({500, 800});
    rect.SetAnchoredPosition({500.f * static_cast<float>(page), 0});
  }
  // Page 2 was at 2 x 400 = 800 and belongs at 2 x 500 = 1000 now. The event is raised by hand
  // because the test changes only the rectangles.
  Screen::Resized().Invoke();
  FrameLoop::Step();
  EXPECT_FLOAT_EQ(PagerAt(), 1000);
}

TEST_F(ScrollTest, ASwipeTurnsOnePage) {
  // After 100 of 400 units page 0 is still the nearest, so the speed must turn the page. After 350
  // page 1 is the nearest already, and counting one more from there would end at 800.
  for (const float length : {100.f, 350.f}) {  // a long swipe centers the next page
    Swipe({380, 600}, {380 - length, 600}, 6);
    Wait(0.3);
    EXPECT_FLOAT_EQ(PagerAt(), 400) << length;
    Swipe({20, 600}, {20 + length, 600}, 6);
    Wait(0.3);
    EXPECT_FLOAT_EQ(PagerAt(), 0) << length;
  }
  Swipe({200, 600}, {300, 600}, 4);
  Wait(0.5);
  EXPECT_NEAR(PagerAt(), 0, 0.1f) << "no page before the first";
  EXPECT_EQ(Pages.CurrentTarget(), 0);
}

TEST_F(ScrollTest, TheInitialDragDirectionSelectsTheScrollView) {
  Pages.Snap(1, true);
  FrameLoop::Step();
  for (const bool isNamed : {false, true}) {  // found among the ancestors, or set explicitly
    List.SetParentScroll(isNamed ? &Pager : nullptr);
    List.SetParentSnap(isNamed ? &Pages : nullptr);
    // 100 units across and 40 up: the horizontal part is larger, so the drag goes to the pager and
    // the list keeps its position.
    Swipe({100, 400}, {200, 440}, 4);
    EXPECT_EQ(ListAt(), 0);
    Wait(0.3);
    EXPECT_FLOAT_EQ(PagerAt(), 0) << isNamed;
    Pages.Snap(1, true);
    FrameLoop::Step();
  }
  Down({200, 300});
  Move({210, 400});
  EXPECT_TRUE(List.IsBeingDragged());
  // This step goes 200 across and 100 up, yet the first one, 10 across and 100 up, has settled the
  // direction.
  Move({10, 500});
  EXPECT_GT(ListAt(), 100);
  EXPECT_FLOAT_EQ(PagerAt(), 400) << "and it stays so until the finger is lifted";
  Up({10, 500});
  EXPECT_FALSE(List.IsBeingDragged());
}

TEST_F(ScrollTest, PullToRefreshFiresOnRelease) {
  Pages.Snap(1, true);
  FrameLoop::Step();
  List.OnPullStart.Add(&List, [this] { Trace += "start "; });
  List.OnPullEnd.Add(&List, [this] { Trace += "end "; });
  Wait(0.1);
  Trace.clear();
  Down({200, 700});
  // Pulls the list 300 units down, past its top. Going back to 690 leaves only 10, which cancels
  // the pull without an end event, so the next pull writes a second "start".
  Move({200, 400});
  FrameLoop::Step();
  EXPECT_EQ(Trace, "start ");
  Move({200, 690});
  FrameLoop::Step();
  EXPECT_EQ(Trace, "start ") << "pushed back";
  Move({200, 400});
  Up({200, 400});
  Wait(1);
  EXPECT_EQ(Trace, "start start end ");
}

TEST_F(ScrollTest, SetNormalizedPositionFastKeepsTheVelocity) {
  List.SetVelocity({0, 300});
  // 4000 units of content in a view of 800 leave a range of 3200, and half of it is 1600.
  List.SetNormalizedPositionFast({0, 0.5f});
  EXPECT_FLOAT_EQ(ListAt(), 1600);
  EXPECT_EQ(List.Velocity().Y, 300);
}

TEST_F(ScrollTest, ComputesSnapPointsForSingleAndVirtualPages) {
  // Page and view are equally wide, so the scroll range is 0. A division by it would make the
  // comparison with exact zeros fail.
  ScrollRectEx& alone = AddView(*Root, {0, 0, 400, 800}, {400, 800});
  Add("page", *alone.Content(), {0, 0, 400, 800});
  auto& snap = alone.Host().AddComponent<ScrollRectSnap>();
  snap.Snap(0, true);
  Wait(0.1);
  EXPECT_EQ(alone.Content()->Rect().AnchoredPosition(), Vector2());

  // Five virtual pages share the range of 800, so they are 200 apart and index 3 lies at 600. The
  // normalized points are 0, 0.25, 0.5, 0.75 and 1, which puts 0.3 between indices 1 and 2.
  Pages.OverrideChildrenCount(5);
  EXPECT_TRUE(Pages.HasVirtualChildren());
  Pages.Snap(3, true);
  FrameLoop::Step();
  EXPECT_FLOAT_EQ(PagerAt(), 600);
  int first = 0;
  int second = 0;
  Pager.SetHorizontalPosition(0.3f);
  Pages.GetNearestScreens(first, second);
  EXPECT_EQ(std::pair(first, second), std::pair(1, 2));
  // 0.25 is equally far from 0 and 0.5, and the lower index wins. An empty list gives 0 too.
  const float tie[] = {0, 0.5f, 1};
  EXPECT_EQ(ScrollRectSnap::FindNearest(0.25f, tie), 0);
  EXPECT_EQ(ScrollRectSnap::FindNearest(0.25f, {}), 0);
}

TEST_F(ScrollTest, PagesAreAsWideAsTheCanvas) {
  SceneObject& page = *Pager.Content()->Children()[0];
  page.Rect().SetAnchors({0.5f, 0}, {0.5f, 1});
  page.AddComponent<ResizeableRectTransform>();
  EXPECT_EQ(page.Rect().Width(), 400);
  Screen::SetSize({500, 800});
  EXPECT_EQ(page.Rect().Width(), 500);

  SceneObject& other = *Pager.Content()->Children()[1];
  auto& element = other.AddComponent<LayoutElement>();
  other.AddComponent<HorizontalScrolledScreen>();
  EXPECT_EQ(element.PreferredWidth(), 500);

  other.AddComponent<ResizeableRectTransform>();
  EXPECT_NE(Written.find("Screen with that component have to got x anchor set to the middle"), std::string::npos);
  SceneObject& lost = SceneObject::Create("lost");
  lost.Rect().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
  lost.AddComponent<ResizeableRectTransform>();
  EXPECT_EQ(lost.Rect().Width(), 640);
  EXPECT_NE(Written.find("Could not find root canvas."), std::string::npos);
}

TEST_F(ScrollTest, ObjectsOutsideTheMaskFollowTheirMarkers) {
  SceneObject& marker = Add("marker", *Pager.Content()->Children()[0], {100, 100, 10, 10});
  SceneObject& badge = Add("badge", *Root, {0, 0, 20, 20});
  auto& group = badge.AddComponent<CanvasGroup>();
  // Created inactive so that the references are in place when the component wakes.
  SceneObject& clip = SceneObject::Create("clip", Root, false);
  auto& glue = clip.AddComponent<ReParentClip>();
  Refer(glue, "_movableTransforms", badge);
  Refer(glue, "_markers", marker);
  Refer(glue, "_canvasGroups", group);
  clip.SetActive(true);
  EXPECT_EQ(badge.Rect().WorldPosition(), marker.Rect().WorldPosition());
  // A quarter of the range of 800 moves the marker from 100 to -100, outside the view, but the
  // badge stays opaque. At the far end, -700, it is invisible and takes no input.
  Pager.SetHorizontalPosition(0.25f);
  Wait(0.1);
  EXPECT_EQ(badge.Rect().WorldPosition(), marker.Rect().WorldPosition());
  EXPECT_EQ(group.Alpha(), 1);
  Pager.SetHorizontalPosition(1);
  Wait(0.1);
  EXPECT_EQ(group.Alpha(), 0);
  EXPECT_FALSE(group.IsInteractable());
  // -539 is -540 + 1 and 1619 is 1080 + 540 - 1: half a screen width of margin on both sides, less
  // one unit.
  EXPECT_EQ(ReParentClip::GetScreenWidthBounds(1080), (Vector2{-539, 1619}));
}

}  // namespace
}  // namespace Halvik
