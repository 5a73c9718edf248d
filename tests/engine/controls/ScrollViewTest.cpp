/*
 * Checks scrolling by finger, wheel and scrollbar, measured mainly by where the content ends up.
 * The content hangs from the upper left corner, so its anchored Y is 0 at the top and grows as the
 * list scrolls down; the normalized position runs the other way, from 1 at the top to 0 at the
 * bottom. The usual list is 4000 pixels high in a view of 800, which leaves 3200 to scroll. A drag
 * by finger starts 5.7 pixels late, and the expected places allow for that.
 */
#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Scrollbar.h"
#include "tests/engine/controls/ControlTest.h"

namespace Engine {
namespace {

class ScrollViewTest : public ControlTest {
 protected:
  // Adds a full-window view whose content is anchored to the upper left corner.
  ScrollView& AddView(SceneObject& parent, Vector2 contentSize) {
    SceneObject& object = AddBox("view", parent, {0, 0, 400, 800}, Colors::White).Host();
    auto& view = object.AddComponent<ScrollView>();
    SceneObject& content = Add("content", object, {});
    content.Rect().SetAnchors({0, 1}, {0, 1});
    content.Rect().SetPivot({0, 1});
    content.Rect().SetSizeDelta(contentSize);
    view.SetContent(&content);
    // An axis on which the content fits is switched off, so that drags along it are left to an
    // outer view.
    view.SetHorizontal(contentSize.X > 400);
    view.SetVertical(contentSize.Y > 800);
    return view;
  }
  static float TopOf(const ScrollView& view) { return view.Content()->Rect().AnchoredPosition().Y; }

  ScrollView& List = AddView(*Root, {400, 4000});
};

constexpr float DragThreshold = 0.15f * 38;  // the drag threshold in pixels

TEST_F(ScrollViewTest, FollowsTheFingerAndHasNoInertiaAfterAPause) {
  Down({200, 300});
  Move({200, 340});
  EXPECT_NEAR(TopOf(List), 40 - DragThreshold, 0.01f);
  Move({200, 500});
  EXPECT_NEAR(TopOf(List), 200 - DragThreshold, 0.01f) << "its content follows";
  // The finger rests for 12 frames before the release, so the speed of the drag has to fade.
  Wait(0.2);
  Up({200, 500});
  Wait(0.5);
  EXPECT_NEAR(TopOf(List), 200 - DragThreshold, 0.01f) << "no inertia after a pause";
}

TEST_F(ScrollViewTest, InertiaIsIndependentOfFrameRate) {
  std::vector<float> ends;
  for (const int framesPerSecond : {60, 20}) {
    List.SetVerticalPosition(1);
    Swipe({200, 200}, {200, 400}, 6);
    const float atRelease = TopOf(List);
    EXPECT_GT(List.Velocity().Y, 1500);
    float before = atRelease;
    float step = 1000;
    while (List.Velocity().Y > 0) {
      // The swipe runs alike both times; just the coasting is stepped at 60 or 20 frames per
      // second. The distances may differ by 5 pixels.
      FrameLoop::Step(1.0 / framesPerSecond);
      ASSERT_LE(TopOf(List) - before, step + 0.01f) << "it only slows down";
      step = TopOf(List) - before;
      before = TopOf(List);
    }
    ends.push_back(TopOf(List) - atRelease);
  }
  EXPECT_GT(ends[0], 600);
  EXPECT_NEAR(ends[0], ends[1], 5);
}

TEST_F(ScrollViewTest, OverscrollSpringsBack) {
  Swipe({200, 700}, {200, 300}, 10);
  EXPECT_LT(TopOf(List), -100);
  EXPECT_GT(TopOf(List), -250) << "the overscroll is damped";
  EXPECT_GT(List.NormalizedPosition().Y, 1);
  Down({200, 700});
  // This goes 0.1 pixels past the threshold, so the drag itself moves next to nothing and the
  // content has to stay about where the spring had it.
  Move({200, 700 - DragThreshold - 0.1f});
  EXPECT_LT(TopOf(List), -20) << "grabbing during spring-back does not jump";
  Up({200, 690});
  Wait(1);
  EXPECT_NEAR(TopOf(List), 0, 0.01f);
  const std::uint64_t version = SceneTree::Version();
  Wait(0.1);
  EXPECT_EQ(SceneTree::Version(), version) << "no redraw at rest";
  List.SetEnds(ScrollEnds::Hard);
  Swipe({200, 700}, {200, 300}, 10);
  EXPECT_NEAR(TopOf(List), 0, 0.01f);
}

TEST_F(ScrollViewTest, APressStopsScrollingWithoutClicking) {
  auto& button = AddBox("button", *List.Content(), {0, 0, 400, 4000}, Colors::White).Host().AddComponent<Button>();
  int clicks = 0;
  button.Clicked.Add(&button, [&clicks] { ++clicks; });
  Swipe({200, 200}, {200, 500}, 5);
  EXPECT_EQ(clicks, 0) << "a drag does not click";
  Down({200, 400});
  // The press landed on moving content: it stops the list and does not press the button.
  EXPECT_EQ(button.State(), VisualState::Normal);
  const float stopped = TopOf(List);
  Wait(0.1);
  Up({200, 400});
  EXPECT_EQ(TopOf(List), stopped);
  Tap({200, 400});
  EXPECT_EQ(clicks, 0) << "too quick to be meant for what has stopped there";
  Wait(0.2);
  Tap({200, 400});
  EXPECT_EQ(clicks, 1);
}

TEST_F(ScrollViewTest, CrossAxisDragGoesToTheOuterView) {
  ScrollView& pager = AddView(*Root, {1200, 800});
  ScrollView& page = AddView(*pager.Content(), {400, 4000});
  const auto placeOf = [](const ScrollView& view) { return view.Content()->Rect().AnchoredPosition(); };
  // The first step is (-40, 8), past the threshold and mostly horizontal, so the pager takes the
  // drag although the page lies on top of it.
  Swipe({300, 300}, {100, 340}, 5);
  EXPECT_LT(placeOf(pager).X, -150);
  EXPECT_EQ(placeOf(page), Vector2());
  pager.SetHorizontalPosition(0);
  Swipe({300, 300}, {260, 500}, 5);
  EXPECT_EQ(placeOf(pager), Vector2());
  EXPECT_GT(placeOf(page).Y, 150);
}

TEST_F(ScrollViewTest, ReportsItsNormalizedPosition) {
  std::vector<float> values;
  List.ValueChanged.Add(&List, [&values](const Vector2& position) { values.push_back(position.Y); });
  EXPECT_EQ(List.NormalizedPosition(), (Vector2{0, 1}));
  List.SetVerticalPosition(0);
  EXPECT_EQ(TopOf(List), 3200);
  List.SetVelocity({0, -500});
  List.SetNormalizedPosition({0, 0.25f});
  // (1 - 0.25) * 3200 = 2400.
  EXPECT_EQ(TopOf(List), 2400);
  Wait(0.1);
  // The event comes with the frame and carries the position reached by then. The earlier jump to 0
  // is not reported, and the velocity of -500 is dropped.
  EXPECT_EQ(values, std::vector<float>{0.25f}) << "raised once, because setting the position stops the movement";
  List.Content()->Rect().SetSize({400, 300});
  Wait(1);
  EXPECT_NEAR(TopOf(List), 0, 0.01f) << "content that fits rests at its pivot";
  EXPECT_EQ(List.NormalizedPosition().Y, 1);
}

TEST_F(ScrollViewTest, ScrollsByWheelAndScrollbar) {
  Image& track = AddBox("track", *Root, {390, 0, 10, 800}, Colors::White);
  SceneObject& handle = Add("handle", track.Host(), {0, 0, 10, 10});
  auto& scrollbar = track.Host().AddComponent<Scrollbar>();
  Refer(scrollbar, "handle", handle);
  List.SetEnabled(false);
  Refer(List, "verticalScrollbar", scrollbar);
  List.SetEnabled(true);
  FrameLoop::Step();
  // The view shows 800 of 4000 pixels, so the handle takes the same fifth of the 800 pixel track.
  EXPECT_EQ(handle.Rect().Height(), 160);
  EXPECT_EQ(scrollbar.Value(), 1);

  Window().Post(WheelEvent{.Position = {200, 400}, .Steps = {0, -2}});
  Wait(1);
  EXPECT_EQ(TopOf(List), 240);
  EXPECT_LT(scrollbar.Value(), 0.95f);

  Down({395, 740});
  Move({395, 420});
  Up({395, 420});
  // The handle can travel 800 - 160 = 640 pixels. Dragging it down by 320 scrolls half of the
  // 3200, on top of the 240 from the wheel, to 1840.
  EXPECT_NEAR(TopOf(List), 240 + 320.f / 640 * 3200, 1);
}

}  // namespace
}  // namespace Engine
