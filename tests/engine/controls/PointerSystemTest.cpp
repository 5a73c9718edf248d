/*
 * Checks which object receives a pointer or key event, in what order, and when a press counts as a
 * click. Recorder components append events to one shared string, which most tests compare whole,
 * so a surplus or misplaced event fails as well as a missing one. The fixture nests an icon in a
 * panel: {50, 50} touches both, {150, 150} just the panel and {300, 300} neither. The
 * parameterized tests bring up something new under the finger and check how long taps on it are
 * ignored.
 */
#include <functional>

#include "engine/base/Type.h"
#include "engine/controls/Input.h"
#include "engine/controls/SightGuard.h"
#include "engine/controls/TouchArea.h"
#include "tests/engine/controls/ControlTest.h"

namespace Engine {
namespace {

// The recorders share one string so that events of different objects keep their order. It outlives
// a test, which is why the fixture clears it.
std::string pointerTrace;

// Records the events it receives.
class PointerRecorder : public Component,
                        public IPointerEnterHandler,
                        public IPointerExitHandler,
                        public IPointerDownHandler,
                        public IPointerUpHandler,
                        public IPointerClickHandler {
 public:
  void OnPointerEnter(Pointer&) override { Record("enter"); }
  void OnPointerExit(Pointer&) override { Record("exit"); }
  void OnPointerDown(Pointer&) override { Record("down"); }
  void OnPointerUp(Pointer&) override { Record("up"); }
  void OnPointerClick(Pointer&) override { Record("click"); }

 protected:
  void Record(const std::string& event) const { pointerTrace += Host().Name() + "." + event + " "; }
};
TYPE(PointerRecorder, Component) {}

class DragRecorder : public PointerRecorder, public IBeginDragHandler, public IDragHandler, public IEndDragHandler {
 public:
  void OnBeginDrag(Pointer&) override { Record("begin"); }
  void OnDrag(Pointer& pointer) override {
    Record("drag");
    Way += pointer.Delta;
  }
  void OnEndDrag(Pointer&) override { Record("end"); }

  Vector2 Way;
};
TYPE(DragRecorder, PointerRecorder) {}

class KeyRecorder : public Component, public ISelectHandler, public IDeselectHandler, public IKeyHandler {
 public:
  void OnSelect() override { pointerTrace += "select "; }
  void OnDeselect() override { pointerTrace += "deselect "; }
  // Takes just the left arrow; false for other keys lets them go on to the application.
  bool OnKey(const KeyEvent& key) override { return key.Code == Key::Left; }
  void OnText(const TextEvent& text) override { pointerTrace += text.Text + " "; }
};
TYPE(KeyRecorder, Component) {}

class ThrowingHandler : public Component, public IPointerDownHandler {
 public:
  void OnPointerDown(Pointer&) override { throw std::runtime_error("dropped"); }
};
TYPE(ThrowingHandler, Component) {}

class PointerSystemTest : public ControlTest {
 protected:
  PointerSystemTest() {
    pointerTrace.clear();
    Panel.AddComponent<TouchArea>();
    Icon.AddComponent<TouchArea>();
  }

  static std::string TakeTrace() { return std::exchange(pointerTrace, {}); }

  SceneObject& Panel = Add("panel", *Root, {0, 0, 200, 200});
  // Declared after Panel because it is created as a child of it, and members are initialized in
  // this order.
  SceneObject& Icon = Add("icon", Panel, {0, 0, 100, 100});
};

TEST_F(PointerSystemTest, EventsBubbleToTheNearestHandler) {
  Panel.AddComponent<PointerRecorder>();
  Tap({50, 50});
  EXPECT_EQ(TakeTrace(), "panel.enter panel.down panel.up panel.click panel.exit ");
  Icon.AddComponent<PointerRecorder>();
  Tap({50, 50});
  // Enter runs from the outer object inwards and exit back outwards, while down, up and click go
  // to the nearest handler alone.
  EXPECT_EQ(TakeTrace(), "panel.enter icon.enter icon.down icon.up icon.click icon.exit panel.exit ");
  Icon.GetComponent<PointerRecorder>()->SetEnabled(false);
  Tap({50, 50});
  EXPECT_EQ(TakeTrace(), "panel.enter panel.down panel.up panel.click panel.exit ");

  Down({50, 50});
  Up({300, 300});
  // The pointer leaves before the release, yet the up still goes to the object that was pressed.
  EXPECT_EQ(TakeTrace(), "panel.enter panel.down panel.exit panel.up ") << "releasing elsewhere does not click";
  Tap({300, 300});
  EXPECT_EQ(TakeTrace(), "");
}

TEST_F(PointerSystemTest, AnObjectScaledToZeroIsNotHit) {
  Icon.AddComponent<PointerRecorder>();
  // A scale of zero has no inverse to bring a point into the icon's space. The panel has no
  // recorder here, so a trace could come just from the icon.
  Icon.Rect().SetScale(0);
  Tap({50, 50});
  Tap({150, 150});
  EXPECT_EQ(TakeTrace(), "");
}

// Another screen takes the place of the button, at the first tap or by itself.
struct SightCase {
  const char* Name;
  SightGuard::Delay Delay;
  double Pause;
  bool IsRepeated = false;  // the finger has already tapped there
  bool Counts = false;
};

class SightTest : public PointerSystemTest, public testing::WithParamInterface<SightCase> {};

TEST_P(SightTest, ATapCountsIfThePlayerCanHaveSeenWhatItTouches) {
  const auto& [name, delay, pause, isRepeated, counts] = GetParam();
  Icon.AddComponent<PointerRecorder>();
  SceneObject& opened = Add("opened", *Root, {0, 0, 200, 200});
  opened.AddComponent<TouchArea>();
  opened.AddComponent<PointerRecorder>();
  // Hidden until the first tap is over, so that tap lands on the panel or icon beneath.
  opened.SetActive(false);

  Tap(isRepeated ? Vector2(150, 150) : Vector2(50, 50));
  opened.SetActive(true);
  SightGuard::Restart(opened, delay);
  Wait(pause);
  TakeTrace();
  Tap({150, 150});
  const char* tapped = "opened.enter opened.down opened.up opened.click opened.exit ";
  EXPECT_EQ(TakeTrace(), counts ? tapped : "opened.enter opened.exit ");

  for (int tap = 0; tap < 4; ++tap) {
    Wait(0.15);
    // Keeps the events of the last tap alone: earlier ones may be ignored, but quick tapping must
    // not prolong the wait for ever.
    TakeTrace();
    Tap({150, 150});
  }
  EXPECT_EQ(TakeTrace(), tapped) << "however quickly the player goes on";
}

constexpr double OneFrame = 1 / 60.;
// Most cases stand on both sides of a limit: a known object ignores a tap after 0.1 seconds and
// takes one after 0.15, and a replaced one changes between 0.5 and 0.55. An expected one needs a
// single frame, but somewhere between 0.45 and 0.6 seconds if the finger was already tapping
// there.
INSTANTIATE_TEST_SUITE_P(PointerSystem, SightTest,
                         testing::Values(SightCase{"Undrawn", SightGuard::Expected, 0},
                                         SightCase{"Expected", SightGuard::Expected, OneFrame, false, true},
                                         SightCase{"ExpectedByAFingerThatGoesOn", SightGuard::Expected, 0.45, true},
                                         SightCase{"ExpectedAfterAPause", SightGuard::Expected, 0.6, true, true},
                                         SightCase{"Known", SightGuard::Known, 0.1},
                                         SightCase{"KnownForAWhile", SightGuard::Known, 0.15, false, true},
                                         SightCase{"Replaced", SightGuard::Replaced, 0.5},
                                         SightCase{"ReplacedForAWhile", SightGuard::Replaced, 0.55, false, true}),
                         [](const auto& info) { return info.param.Name; });

// Popups that follow each other may be the same object, and so may the rows of a list.
TEST_F(PointerSystemTest, WhatTakesTheSamePlaceIsNewToThePlayer) {
  Panel.AddComponent<SightGuard>();
  Panel.AddComponent<PointerRecorder>();
  const std::function<void()> changes[] = {[&] { Panel.SetActive(false), Panel.SetActive(true); },
                                           [&] { SightGuard::Restart(Panel); }};
  for (const auto& change : changes) {
    Wait(1);
    Tap({50, 50});
    change();
    Wait(0.2);
    TakeTrace();
    Tap({50, 50});
    EXPECT_EQ(TakeTrace(), "panel.enter panel.exit ");
    Wait(1);
    Down({50, 50});
    change();
    Up({50, 50});
    EXPECT_EQ(TakeTrace().find("click"), std::string::npos) << "the finger was already down";
  }
}

TEST_F(PointerSystemTest, DragStartsPastTheThresholdAndCancelsTheClick) {
  auto& panel = Panel.AddComponent<DragRecorder>();
  Icon.AddComponent<PointerRecorder>();
  Down({50, 50});
  Move({53, 50});
  EXPECT_EQ(TakeTrace(), "panel.enter icon.enter icon.down ") << "below the drag threshold";
  Move({60, 50});
  Move({70, 50});
  // At 60 the finger has gone 10 pixels, past the threshold of 5.7. The icon is released without a
  // click and the drag goes to the panel, the nearest object that handles drags.
  EXPECT_EQ(TakeTrace(), "icon.up panel.begin panel.drag panel.drag ");
  // The first drag brings 10 - 5.7 = 4.3 pixels and the second 10, together 14.3.
  EXPECT_NEAR(panel.Way.X, 20 - 0.15f * 38, 0.01f) << "movement counts from the threshold";
  Up({70, 50});
  EXPECT_EQ(TakeTrace(), "panel.end icon.exit panel.exit ");
}

TEST_F(PointerSystemTest, TracksFingersIndependently) {
  Panel.AddComponent<DragRecorder>();
  SceneObject& other = Add("other", *Root, {200, 0, 200, 200});
  other.AddComponent<TouchArea>();
  other.AddComponent<PointerRecorder>();
  Down({50, 50}, 1);
  Down({300, 50}, 2);
  EXPECT_EQ(Input::Touches().size(), 2u);
  TakeTrace();
  Move({80, 50}, 1);
  Up({300, 50}, 2);
  Up({80, 50}, 1);
  // The second finger's click is untouched by the first finger's drag. The panel is both pressed
  // and dragged here, so its up waits for the release instead of coming when the drag begins.
  EXPECT_EQ(TakeTrace(), "panel.begin panel.drag other.up other.click other.exit panel.up panel.end panel.exit ");
}

TEST_F(PointerSystemTest, PausingCancelsPressesWithoutAClick) {
  Panel.AddComponent<PointerRecorder>();
  Down({50, 50});
  EXPECT_TRUE(Input::IsHeld());
  Application::SetPaused(true);
  FrameLoop::Step();
  EXPECT_FALSE(Input::IsHeld());
  Application::SetPaused(false);
  // This release finds no press any more: the trace has a single up and no click.
  Up({50, 50});
  EXPECT_EQ(TakeTrace(), "panel.enter panel.down panel.up panel.exit ");
}

TEST_F(PointerSystemTest, KeysGoToTheSelectedObjectAndBackToTheApplication) {
  int backs = 0;
  Application::BackPressed().Add(&Panel, [&backs] { ++backs; });
  Panel.AddComponent<KeyRecorder>();
  Window().StartTextInput({});
  // Text input is already on, so this text is lost for want of a selected object.
  Write("lost");
  PointerSystem::Select(&Panel);
  Write("kept");
  Press(Key::Left);
  // The key state is set although the selected object took the key.
  EXPECT_TRUE(Input::WentDown(Key::Left));
  Press(Key::Back);
  Press(Key::Escape);
  EXPECT_EQ(backs, 2);
  Down({300, 300});
  EXPECT_EQ(PointerSystem::Selected(), nullptr) << "a press elsewhere ends the selection";
  EXPECT_EQ(TakeTrace(), "select kept deselect ");
}

TEST_F(PointerSystemTest, AnExceptionAbortsOnlyOneHandler) {
  Panel.AddComponent<ThrowingHandler>();
  // Added after the throwing handler on the same object; it still gets the down event and those
  // that follow.
  Panel.AddComponent<PointerRecorder>();
  Tap({50, 50});
  EXPECT_EQ(TakeTrace(), "panel.enter panel.down panel.up panel.click panel.exit ");
  EXPECT_NE(Written.find("dropped"), std::string::npos);
}

}  // namespace
}  // namespace Engine
