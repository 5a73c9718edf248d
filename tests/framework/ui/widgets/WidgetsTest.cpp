/*
 * Checks small widgets one by one: a button action, a dropdown, a value holder, a link opener, a
 * scaler and a popup. Events go to a tracked listener or into a string, so a test can compare both
 * their number and their order. Several tests depend on when a component awakes or updates, and
 * some change global state such as the link opener or the screen size, which they restore at the
 * end.
 */
#include "engine/app/SystemLinks.h"
#include "engine/controls/Input.h"
#include "engine/ui/GraphicRaycaster.h"
#include "engine/ui/Screen.h"
#include "engine/ui/graphic/Image.h"
#include "framework/ui/panels/VolatilePopup.h"
#include "framework/ui/widgets/ButtonExtensions.h"
#include "framework/ui/widgets/HalvikDropdown.h"
#include "framework/ui/widgets/ParticleWidgets.h"
#include "framework/ui/widgets/Piece.h"
#include "framework/ui/widgets/UrlOpener.h"
#include "tests/framework/ui/ViewTest.h"

namespace Halvik {

class WidgetsTest : public ViewTest {
 protected:
  // Deriving from Tracked lets the listener subscribe to events and own button actions.
  struct Listener : Tracked {
    void OnOutsidePress() { Received += "outside "; }
    void OnExpandedChanged(bool& isOpen) { Received += isOpen ? "open " : "closed "; }
    std::string Received;
  } Listening;
};

TEST_F(WidgetsTest, SetOnlyClickedActionReplacesThePreviousAction) {
  auto& button = Add<Button>();
  SetOnlyClickedAction(button, &Listening, [&] { Trace += "first "; });
  // The same listener is passed again, so its first action is replaced and not joined by a second.
  SetOnlyClickedAction(button, &Listening, [&] { Trace += "second "; });
  button.Press();
  EXPECT_EQ(Trace, "second ");
}

TEST_F(WidgetsTest, DropdownsReportOpeningAndClosing) {
  auto& dropdown = Add<HalvikDropdown>();
  SceneObject& list = SceneObject::Create("list", &dropdown.Host(), false);
  // The list needs a row with an item, which serves as the pattern for the options.
  SceneObject::Create("row", &list).AddComponent<DropdownItem>();
  Refer(dropdown, "list", list);
  dropdown.AddOptions({"one", "two"});
  dropdown.ExpandedStateChangedEvent().Subscribe(&Listening, &Listener::OnExpandedChanged);
  dropdown.Show();
  dropdown.Hide();
  // Already hidden, so nothing more is reported.
  dropdown.Hide();
  EXPECT_EQ(Listening.Received, "open closed ");
}

TEST_F(WidgetsTest, PiecesNotifyOnlyWhenTheValueChanges) {
  class NamePiece : public Piece<std::string> {
   public:
    std::string Changes;

   private:
    void OnValueChanged() override { Changes += Value().value_or("none") + " "; }
  };
  auto& piece = Add<NamePiece>();
  // A piece starts without a value, so the first empty one is no change, and neither is a repeated
  // one. Losing the value later is a change.
  for (const auto& value : std::vector<std::optional<std::string>>{{}, "a", "a", "b", {}, {}}) piece.SetValue(value);
  EXPECT_EQ(piece.Changes, "a b none ");
}

TEST_F(WidgetsTest, UrlOpenerFallsBackToTheDefaultForInvalidUrls) {
  std::string opened;
  SystemLinks::SetOpener([&](const std::string& url) { opened = url; });
  auto& opener = Add<UrlOpener>();
  Write(opener, "_urlTag", "FORUM");
  Write(opener, "_urlDefault", "https://example.com");
  // The first address has another scheme and the last has no host, so both lead to the default.
  // The second is opened unchanged, with its query.
  const std::map<std::string, std::string> cases = {{"ftp://example.org", "https://example.com"},
                                                    {"https://example.org/a?b", "https://example.org/a?b"},
                                                    {"https://", "https://example.com"}};
  for (const auto& [translated, expected] : cases) {
    Localization->Texts["FORUM"] = translated;
    opener.OpenUrl();
    EXPECT_EQ(opened, expected);
  }
  // The opener is global and captures a local string, so it must be removed before the string is
  // gone.
  SystemLinks::SetOpener({});
}

TEST_F(WidgetsTest, ScalesByTheRatioToTheBaseSize) {
  // The scale is the size divided by the base: 200 / 100 = 2 and 25 / 50 = 0.5, or the reverse
  // when inverted. A base of 0 gives 0 instead of a division by zero.
  const struct {
    std::string_view Mode;
    std::string_view Base;
    Vector2 Expected;
  } cases[] = {
      {"Proportional", "100 50", {2, 0.5f}}, {"Inverted", "100 50", {0.5f, 2}}, {"Proportional", "0 25", {0, 1}}};
  SceneObject& target = SceneObject::Create("target", Root);
  for (const auto& row : cases) {
    // Stays inactive until the fields are written, because activation applies the scale.
    SceneObject& object = SceneObject::Create("object", Root, false);
    object.Rect().SetSize({200, 25});
    auto& scaler = object.AddComponent<UIRectDimensionsToScaleInterop>();
    Refer(scaler, "_customTargetTransform", target);
    Write(scaler, "_mode", row.Mode);
    Write(scaler, "_baseSize", row.Base);
    object.SetActive(true);
    EXPECT_EQ(target.Rect().Scale(), row.Expected) << row.Mode << " " << row.Base;
  }
}

TEST_F(WidgetsTest, APopupDetectsOutsidePresses) {
  Root->AddComponent<GraphicRaycaster>();
  auto& card = Add<Image>("card");
  auto& popup = card.Host().AddComponent<VolatilePopup>();
  popup.IgnoreObject(&card.Host());
  popup.OnExternalRaycastDetectedEvent().Subscribe(&Listening, &Listener::OnOutsidePress);
  popup.SetEnabled(false);

  struct Opener : Component {
    Ref<VolatilePopup> Popup;
    // Runs before the popup in each frame, so the popup is enabled during the very press that
    // opens it. That press must not count as one outside.
    int ExecutionOrder() const override { return -1; }
    void Update() override {
      if (Input::WentDown()) Popup->SetEnabled(true);
    }
  };
  auto& opener = Add<Opener>();
  opener.Popup = &popup;
  Tap({10, 10});  // opens it
  EXPECT_EQ(Listening.Received, "");
  // Otherwise the presses below would enable the popup again.
  opener.SetEnabled(false);
  // Lands on the card, which is ignored.
  Tap({200, 400});
  EXPECT_EQ(Listening.Received, "");
  Down({10, 10});
  // Holding the press for several frames and releasing it must report it once.
  Wait(0.2);
  Up({10, 10});
  EXPECT_EQ(Listening.Received, "outside ");
  // The card now counts as outside, so the same tap is reported.
  popup.StopIgnoringObject(&card.Host());
  Tap({200, 400});
  EXPECT_EQ(Listening.Received, "outside outside ");
}

TEST_F(WidgetsTest, APopupClosesWhenTheScreenIsResized) {
  Root->AddComponent<GraphicRaycaster>();
  auto& popup = Add<VolatilePopup>();
  popup.OnExternalRaycastDetectedEvent().Subscribe(&Listening, &Listener::OnOutsidePress);
  const Vector2 size = Screen::Size();
  // Swaps width and height, as turning a device does; the popup reports it without waiting for a
  // frame.
  Screen::SetSize({size.Y, size.X});
  EXPECT_EQ(Listening.Received, "outside ");
  popup.SetEnabled(false);
  // Restores the size for later tests and shows that a disabled popup does not react.
  Screen::SetSize(size);
  EXPECT_EQ(Listening.Received, "outside ");
}

}  // namespace Halvik
