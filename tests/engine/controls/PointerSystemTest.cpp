#include "engine/base/Type.h"
#include "engine/controls/Input.h"
#include "engine/controls/TapBoundary.h"
#include "engine/controls/TouchArea.h"
#include "tests/engine/controls/ControlTest.h"

namespace Engine {
namespace {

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
  SceneObject& Icon = Add("icon", Panel, {0, 0, 100, 100});
};

TEST_F(PointerSystemTest, EventsBubbleToTheNearestHandler) {
  Panel.AddComponent<PointerRecorder>();
  Tap({50, 50});
  EXPECT_EQ(TakeTrace(), "panel.enter panel.down panel.up panel.click panel.exit ");
  Icon.AddComponent<PointerRecorder>();
  Tap({50, 50});
  EXPECT_EQ(TakeTrace(), "panel.enter icon.enter icon.down icon.up icon.click icon.exit panel.exit ");
  Icon.GetComponent<PointerRecorder>()->SetEnabled(false);
  Tap({50, 50});
  EXPECT_EQ(TakeTrace(), "panel.enter panel.down panel.up panel.click panel.exit ");

  Down({50, 50});
  Up({300, 300});
  EXPECT_EQ(TakeTrace(), "panel.enter panel.down panel.exit panel.up ") << "releasing elsewhere does not click";
  Tap({300, 300});
  EXPECT_EQ(TakeTrace(), "");
}

TEST_F(PointerSystemTest, AnObjectScaledToZeroIsNotHit) {
  Icon.AddComponent<PointerRecorder>();
  Icon.Rect().SetScale(0);
  Tap({50, 50});
  Tap({150, 150});
  EXPECT_EQ(TakeTrace(), "");
}

// The first tap opens another screen above the button.
struct DoubleTapCase {
  const char* Name;
  bool IsOtherScreen = true;
  double Pause = 0.2;
  Vector2 Second = {50, 50};
  bool Counts = false;
};

class DoubleTapTest : public PointerSystemTest, public testing::WithParamInterface<DoubleTapCase> {};

TEST_P(DoubleTapTest, ReachesNoControlOfAnotherScreen) {
  Icon.AddComponent<PointerRecorder>();
  SceneObject& opened = Add("opened", *Root, {0, 0, 200, 200});
  if (GetParam().IsOtherScreen) opened.AddComponent<TapBoundary>();
  opened.AddComponent<TouchArea>();
  opened.AddComponent<PointerRecorder>();
  opened.SetActive(false);

  Tap({50, 50});
  opened.SetActive(true);
  Wait(GetParam().Pause);
  TakeTrace();
  Tap(GetParam().Second);
  const char* tapped = "opened.enter opened.down opened.up opened.click opened.exit ";
  const char* ignored = "opened.enter opened.exit ";
  EXPECT_EQ(TakeTrace(), GetParam().Counts ? tapped : ignored);

  for (int tap = 3; tap < 6; ++tap) {
    Wait(0.2);
    Tap(GetParam().Second);
    EXPECT_EQ(TakeTrace(), tapped) << "only the second tap is lost, however quickly the player goes on";
  }
}

INSTANTIATE_TEST_SUITE_P(PointerSystem, DoubleTapTest,
                         testing::Values(DoubleTapCase{.Name = "Quick"},
                                         DoubleTapCase{.Name = "Slow", .Pause = 0.4, .Counts = true},
                                         DoubleTapCase{.Name = "Elsewhere", .Second = {150, 150}, .Counts = true},
                                         DoubleTapCase{.Name = "SameScreen", .IsOtherScreen = false, .Counts = true}),
                         [](const auto& info) { return info.param.Name; });

// Popups that follow each other may be the same object.
TEST_F(PointerSystemTest, ADoubleTapDoesNotReachTheNextShowingOfItsScreen) {
  Panel.AddComponent<TapBoundary>();
  Panel.AddComponent<PointerRecorder>();
  for (const bool isTouchedDestroyed : {false, true}) {
    SCOPED_TRACE(isTouchedDestroyed);
    Tap({50, 50});
    if (isTouchedDestroyed) Icon.Destroy();
    FrameLoop::Step();
    Panel.SetActive(false);
    Panel.SetActive(true);
    Wait(0.2);
    TakeTrace();
    Tap({50, 50});
    EXPECT_EQ(TakeTrace(), "panel.enter panel.exit ");
    Wait(0.2);
    Tap({50, 50});
    EXPECT_EQ(TakeTrace(), "panel.enter panel.down panel.up panel.click panel.exit ");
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
  EXPECT_EQ(TakeTrace(), "icon.up panel.begin panel.drag panel.drag ");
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
  Up({50, 50});
  EXPECT_EQ(TakeTrace(), "panel.enter panel.down panel.up panel.exit ");
}

TEST_F(PointerSystemTest, KeysGoToTheSelectedObjectAndBackToTheApplication) {
  int backs = 0;
  Application::BackPressed().Add(&Panel, [&backs] { ++backs; });
  Panel.AddComponent<KeyRecorder>();
  Window().StartTextInput({});
  Write("lost");
  PointerSystem::Select(&Panel);
  Write("kept");
  Press(Key::Left);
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
  Panel.AddComponent<PointerRecorder>();
  Tap({50, 50});
  EXPECT_EQ(TakeTrace(), "panel.enter panel.down panel.up panel.click panel.exit ");
  EXPECT_NE(Written.find("dropped"), std::string::npos);
}

}  // namespace
}  // namespace Engine
