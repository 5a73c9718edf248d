/*
 * Checks the test dialog and the Google sign-in built on it, by tapping buttons found by path and
 * comparing the recorded answers. Ask requests a dialog and adds its answer to Trace; TapOn acts
 * on whichever dialog is showing.
 */
#include "engine/app/Application.h"
#include "engine/controls/Button.h"
#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "engine/ui/Theme.h"
#include "platform/LocalGoogleSignIn.h"
#include "platform/TestDialog.h"
#include "tests/framework/ui/ViewTest.h"

namespace Halvik {
namespace {

class TestDialogTest : public ViewTest {
 protected:
  TestDialogTest() {
    Application::Start({.DataFolder = Folder});
    Theme::Load(Application::ContentFolder() / "theme.json");
    Templates::Forget();
  }

  void Ask(const std::string& title) {
    // A dialog closed without a choice gives an empty answer, recorded as -.
    TestDialog::Show(title, "Buy it?", {{"buy", "Buy"}, {"decline", "Decline"}})
        .Then([this, title](const TestDialog::Answer& answer) { Trace += title + ":" + answer.value_or("-") + " "; });
  }
  static void TapOn(std::string_view path) {
    FrameLoop::Step();
    const RectTransform& rect = OnScreen::Get(path).Rect();
    Tap(rect.ToWorld().Point(rect.LocalRect().Center()));
  }
};

TEST_F(TestDialogTest, ShowsOneDialogAtATimeInRequestOrder) {
  Ask("first");
  Ask("second");
  Ask("third");
  EXPECT_EQ(OnScreen::TextOf(OnScreen::Get("TestDialog/title")), "first");
  // The paths are the same for each dialog, so these taps answer first, second and third in turn,
  // each after the one before has closed.
  TapOn("TestDialog/decline");
  TapOn("TestDialog/cancel");
  TapOn("TestDialog/buy");
  EXPECT_EQ(Trace, "first:decline second:- third:buy ");
  EXPECT_EQ(SceneTree::Find<TestDialog>(true), nullptr);
}

TEST_F(TestDialogTest, KeepsTapsAndTheBackKeyFromTheGame) {
  Ask("first");
  // Root is now last among its siblings and its button covers the 400 x 800 screen, yet the dialog
  // must still take the tap and the Escape key.
  Root->SetAsLastSibling();
  Button& below = AddBox("below", *Root, {0, 0, 400, 800}, Red).Host().AddComponent<Button>();
  below.Clicked.Add(Root, [this] { Trace += "tap "; });
  Application::BackPressed().Add(Root, [this] { Trace += "back "; });
  Tap({5, 5});
  Press(Key::Escape);
  EXPECT_EQ(Trace, "first:- ");
  Wait(0.5);  // the next tap belongs to no double tap
  Tap({5, 5});
  Press(Key::Escape);
  EXPECT_EQ(Trace, "first:- tap back ");
}

TEST_F(TestDialogTest, GoogleSignInAnswersEveryChoice) {
  LocalGoogleSignIn google;
  const auto choose = [&](std::string_view path) {
    const auto user = google.SignIn({.WebClientId = "id", .RequestEmail = true, .RequestIdToken = true});
    Screen::TakePicture(PicturesFolder("accounts") / "google.png");
    TapOn(path);
    return user;
  };
  // The carol account has no address, so nothing follows the colon. Cancelling gives an empty
  // user, while a failure, or a request without options, rejects the result.
  EXPECT_EQ(choose("TestDialog/alice").Get()->IdToken, "google-alice:alice@example.com");
  EXPECT_EQ(choose("TestDialog/carol").Get()->IdToken, "google-carol:");
  EXPECT_FALSE(choose("TestDialog/cancel").Get().has_value());
  EXPECT_TRUE(choose("TestDialog/fail").IsRejected());
  EXPECT_TRUE(google.SignIn({}).IsRejected());
}

}  // namespace
}  // namespace Halvik
