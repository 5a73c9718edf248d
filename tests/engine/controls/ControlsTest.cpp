/*
 * Checks buttons, toggles, sliders and dropdowns by tapping and dragging at window coordinates and
 * reading back state, geometry and events. The controls sit on plain boxes under the root, so a
 * place such as {0, 0, 100, 100} is also where a tap has to land. Listeners write to a counter, a
 * list or a trace, which makes the number and order of events part of the check.
 */
#include "engine/controls/Button.h"
#include "engine/controls/Dropdown.h"
#include "engine/controls/Slider.h"
#include "engine/controls/Toggle.h"
#include "engine/ui/CanvasGroup.h"
#include "tests/engine/controls/ControlTest.h"

namespace Engine {
namespace {

class ControlsTest : public ControlTest {
 protected:
  template <class T>
  T& AddControl(const Rect& place, const std::string& name = "control") {
    Image& image = AddBox(name, *Root, place, Colors::White);
    return image.Host().AddComponent<T>();
  }
};

TEST_F(ControlsTest, ButtonClicksOnlyWhileInteractable) {
  auto& button = AddControl<Button>({0, 0, 100, 100});
  int clicks = 0;
  button.Clicked.Add(&button, [&clicks] { ++clicks; });
  Tap({50, 50});
  EXPECT_EQ(clicks, 1);

  button.SetInteractable(false);
  EXPECT_EQ(button.State(), VisualState::Disabled);
  EXPECT_TRUE(button.Host().GetComponent<Image>()->IsGrey());
  Tap({50, 50});
  button.SetInteractable(true);
  EXPECT_FALSE(button.Host().GetComponent<Image>()->IsGrey());

  auto& group = Root->AddComponent<CanvasGroup>();
  Down({50, 50});
  EXPECT_EQ(button.State(), VisualState::Pressed);
  // The button is switched off through its group in the middle of a press. The release must not
  // click, and switching the group on again must give Normal rather than bring the press back.
  group.SetInteractable(false);
  EXPECT_EQ(button.State(), VisualState::Disabled);
  Up({50, 50});
  EXPECT_EQ(clicks, 1);
  group.SetInteractable(true);
  EXPECT_EQ(button.State(), VisualState::Normal);
}

TEST_F(ControlsTest, ButtonShrinksWhilePressed) {
  auto& button = AddControl<Button>({0, 0, 100, 100});
  button.Host().Rect().SetScale(2);
  Down({50, 50});
  Wait(0.2);
  // Shrinking multiplies the object's own scale: 2 * 0.95 = 1.9, where a fixed pressed scale would
  // lose the 2.
  EXPECT_NEAR(button.Host().Rect().Scale().X, 1.9f, 0.001f);
  Move({300, 300});
  EXPECT_EQ(button.State(), VisualState::Normal);
  Move({50, 50});
  EXPECT_EQ(button.State(), VisualState::Pressed);
  Up({50, 50});
  Wait(0.5);
  EXPECT_NEAR(button.Host().Rect().Scale().X, 2, 0.001f);
}

TEST_F(ControlsTest, LongPressSuppressesTheClick) {
  auto& button = AddControl<LongPressButton>({0, 0, 100, 100});
  std::string trace;
  button.Clicked.Add(&button, [&trace] { trace += "click "; });
  button.LongPressed.Add(&button, [&trace] { trace += "long "; });
  const auto hold = [&trace](double seconds) {
    Down({50, 50});
    Wait(seconds);
    Up({50, 50});
    return std::exchange(trace, {});
  };
  EXPECT_EQ(hold(0.4), "click ");
  EXPECT_EQ(hold(1.5), "long ");
  Down({50, 50});
  Wait(0.3);
  Move({300, 50});
  Wait(0.5);
  Up({300, 50});
  EXPECT_EQ(trace, "") << "leaving the button ends the wait";
  // This press is not released; the fixture's destructor cancels it.
  Down({50, 50});
  button.SetEnabled(false);
  Wait(1);
  EXPECT_EQ(trace, "") << "and so does switching it off";
}

TEST_F(ControlsTest, ToggleGroupKeepsOneToggleOn) {
  auto& group = Root->AddComponent<ToggleGroup>();
  auto& one = AddControl<Toggle>({0, 0, 100, 100});
  auto& two = AddControl<Toggle>({100, 0, 100, 100});
  std::string trace;
  for (Toggle* toggle : {&one, &two}) toggle->SetGroup(&group);
  one.ValueChanged.Add(&one, [&trace](bool isOn) { trace += isOn ? "one " : "not one "; });
  two.ValueChanged.Add(&two, [&trace](bool isOn) { trace += isOn ? "two " : "not two "; });
  Tap({50, 50});
  Tap({150, 50});
  Tap({150, 50});
  // Tapping the second toggle switches the first off before the second reports on. The third tap
  // would leave no toggle on, so the group refuses it without an event; SetAllOff may still do
  // that.
  EXPECT_EQ(trace, "one not one two ") << "the last one stays on";
  EXPECT_EQ(group.ActiveToggle(), &two);
  group.SetAllOff();
  EXPECT_EQ(group.ActiveToggle(), nullptr);
}

TEST_F(ControlsTest, SliderFollowsThePointer) {
  auto& slider = AddControl<Slider>({0, 0, 200, 40});
  SceneObject& handle = Add("handle", slider.Host(), {0, 0, 40, 40});
  handle.Rect().SetPivot({0.5f, 0});
  SceneObject& fill = Add("fill", slider.Host(), {0, 0, 10, 40});
  std::vector<float> values;
  slider.ValueChanged.Add(&slider, [&values](float value) { values.push_back(value); });

  Refer(slider, "handle", handle);
  Refer(slider, "fill", fill);
  slider.SetRange(0, 10);
  slider.SetWholeNumbers(true);

  Down({100, 20});
  EXPECT_EQ(slider.Value(), 5) << "pressing the track moves the handle";
  EXPECT_EQ(fill.Rect().Width(), 100);
  EXPECT_EQ(handle.Rect().WorldPosition().X, 100);
  Up({100, 20});
  Down({110, 20});
  EXPECT_EQ(slider.Value(), 5) << "a press on the handle moves nothing";
  // The finger holds the handle 10 pixels right of its centre at 100, so at 131 the value belongs
  // to about 121, which rounds to 6. A handle that jumped to the finger would round to 7.
  Move({131, 20});
  EXPECT_EQ(slider.Value(), 6);
  Move({1000, 20});
  Up({1000, 20});
  // The press on the handle adds no entry, and 1000 lies far past the track, so the value is held
  // at the maximum of 10.
  EXPECT_EQ(values, (std::vector<float>{5, 6, 10}));
  slider.SetValue(2);
  EXPECT_EQ(values.back(), 2) << "SetValue also raises the event";
}

class DropdownTest : public ControlsTest {
 protected:
  DropdownTest() {
    SceneObject& list = AddBox("list", Choice.Host(), {0, -100, 200, 100}, Colors::White).Host();
    SceneObject& row = AddBox("row", list, {0, 0, 200, 50}, Colors::White).Host();
    row.AddComponent<DropdownItem>();
    row.AddComponent<Button>();
    // The list stays inactive as a pattern; Show adds the opened one as another child.
    list.SetActive(false);
    Refer(Choice, "list", list);
    Choice.AddOptions({"one", "two"});
    Choice.ValueChanged.Add(&Choice, [this](int value) { Trace += std::to_string(value) + " "; });
  }

  // A member initializer runs before the constructor's body, which already needs the dropdown.
  Dropdown& Choice = AddControl<Dropdown>({0, 200, 200, 50}, "choice");
};

TEST_F(DropdownTest, RaisesValueChangedOnlyForUserInput) {
  Choice.SetValue(1);
  EXPECT_EQ(Choice.CaptionText(), "two");
  EXPECT_EQ(Trace, "") << "SetValue must not raise the event";
  // Back to the first option, so that tapping the second row is a real change.
  Choice.SetValue(0);
  Tap({100, 225});
  EXPECT_TRUE(Choice.IsExpanded());
  Tap({100, 125});  // the rows overlap, with the second on top
  EXPECT_FALSE(Choice.IsExpanded());
  EXPECT_EQ(Trace, "1 ");
}

TEST_F(DropdownTest, ClosesWithoutAChoice) {
  int backs = 0;
  Application::BackPressed().Add(&Choice, [&backs] { ++backs; });
  Choice.Show();
  Press(Key::Back);
  EXPECT_FALSE(Choice.IsExpanded());
  EXPECT_EQ(backs, 0);
  Choice.Show();
  Tap({300, 700});
  EXPECT_FALSE(Choice.IsExpanded());
  Choice.Show();
  Choice.Host().SetActive(false);
  EXPECT_FALSE(Choice.IsExpanded());
  // After one more frame the opened list is gone, and the inactive pattern is the one child left.
  FrameLoop::Step();
  EXPECT_EQ(Choice.Host().Children().size(), 1u);
  EXPECT_EQ(Trace + Written, "");
}

TEST_F(DropdownTest, OpensUpwardsWhenThereIsNoRoomBelow) {
  Choice.Host().Rect().SetAnchoredPosition({0, 50});
  Choice.Show();
  // Below the dropdown there are 50 pixels for a list 100 high, so it opens at the upper edge, 50
  // + 50 = 100.
  EXPECT_EQ(Choice.Host().Children().back()->Rect().WorldCorners()[0].Y, 100);
}

}  // namespace
}  // namespace Engine
