/*
 * Tests when and where alerts and toasts appear. Gifts arrive as server pushes and become toasts,
 * while alerts are raised as events or through ErrorNotifier; both have to fit in with open panels
 * and with each other. The tests move time with Pass and Frame and read the two notices back from
 * the screen. The last test compares the alert's rectangle with those of panel headings and
 * buttons.
 */
#include "engine/controls/Input.h"
#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "engine/ui/Screen.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

class AppearanceTest : public ShellTest {
 protected:
  ~AppearanceTest() override { Screen::SetSize({1080, 1920}); }
  void OnSceneCreated(SceneObject& canvas) override { Templates::Create("Toasts", &canvas); }

  void StartAtHome() {
    LogIn();
    Pass(2);
  }
  // The id doubles as the amount, so the toast names its gift: 900'001 is shown as "+900001",
  // which ToastOf expects.
  void PushGift(int id) {
    Push(Format(R"({{"gifts":{{"{0}":{{"id":{0},"ts":{1},"layout":"Normal","type":"Gems","cnt":{0}}}}}}})", id,
                Clock->GetUnixTimeSeconds()));
  }
  void RaiseAlert(const std::string& message) {
    Phone->Core->EventsHub->Rise(std::make_shared<AlertEventData>(message));
    Frame();
  }
  static std::string Toast() { return IsShown("Toasts/plate/detail") ? TextAt("Toasts/plate/detail") : ""; }
  static std::string ToastOf(int id) { return Format("<b>Coach Max</b>: +{0}", id); }

  static Rect WorldRect(std::string_view path) {
    const auto corners = OnScreen::Get(path).Rect().WorldCorners();
    return Rect::FromCorners(corners[0], corners[2]);
  }
  static void ExpectClear(std::string_view notice, const std::string& panel) {
    for (const std::string part : {"ribbon", "title", "header", "back", "close"}) {
      const std::string path = panel + "/" + part;
      // Panels differ in which of these parts they have, so a part that is not found exactly once
      // is passed over.
      if (OnScreen::Find(path).size() != 1) continue;
      EXPECT_FALSE(WorldRect(notice).Overlaps(WorldRect(path))) << notice << " covers " << path;
    }
  }
};

TEST_F(AppearanceTest, EverythingWaitsForTheEndOfACelebration) {
  StartAtHome();
  Open(PanelType::RewardsPopup);
  PushGift(900'001);
  RaiseAlert("news");
  RaiseAlert("more news");
  EXPECT_TRUE(PanelsManager::EnqueuePopup(PanelType::UpdateAvailable));
  Pass(3);
  EXPECT_EQ(Stack(), "Main RewardsPopup");
  EXPECT_EQ(Alert() + Toast(), "");

  PressBack();
  WaitForPanel(PanelType::UpdateAvailable);
  EXPECT_EQ(Alert(), "news");
  EXPECT_EQ(Toast(), "");
  ASSERT_TRUE(FramesUntil([&] {
    Frame(0.5);
    return Alert() == "more news";
  }));
  EXPECT_EQ(Toast(), "");
  ASSERT_TRUE(FramesUntil([&] {
    Frame(0.5);
    return Alert().empty();
  }));
  Pass(1);
  EXPECT_EQ(Toast(), ToastOf(900'001));
}

TEST_F(AppearanceTest, ATapIsAnsweredAtOnce) {
  StartAtHome();
  Open(PanelType::RewardsPopup);
  Tap();
  ErrorNotifier::ShowAlertTranslated("refused");
  EXPECT_EQ(Alert(), "refused");
}

TEST_F(AppearanceTest, AToastMakesWayForAnAlertAndReturnsUnlessItIsOld) {
  StartAtHome();
  PushGift(900'001);
  // The same gift is pushed twice but must give one toast, which returns once after the alert and
  // then stays away.
  PushGift(900'001);
  Pass(1);
  EXPECT_EQ(Toast(), ToastOf(900'001));
  ErrorNotifier::ShowAlertTranslated("answer");
  Frame();
  Frame();
  EXPECT_EQ(Alert() + Toast(), "answer");
  Pass(5);
  EXPECT_EQ(Alert() + Toast(), ToastOf(900'001));
  Pass(5);
  EXPECT_EQ(Toast(), "") << "it came twice";

  Open(PanelType::RewardsPopup);
  PushGift(900'002);
  // The wait makes the first gift too old to announce, so after the popup closes just the later
  // one appears.
  Pass(70);
  PushGift(900'003);
  PressBack();
  Pass(2);
  EXPECT_EQ(Toast(), ToastOf(900'003));
}

TEST_F(AppearanceTest, NoticesStayClearOfHeadingsAndOfBackAndCloseButtons) {
  struct Case {
    Vector2 Size;
    float Notch;
  };
  for (const auto& [size, notch] : {Case{{1080, 1920}, 0}, Case{{1080, 2340}, 110}, Case{{1536, 2048}, 0}}) {
    SCOPED_TRACE(Format("{0} x {1}", size.X, size.Y));
    Screen::SetSize(size);
    Screen::SetSafeArea({0, 0, size.X, size.Y - notch});
    StartAtHome();
    for (const PanelType type :
         {PanelType::Settings, PanelType::LanguagePanel, PanelType::Confirm, PanelType::RewardsPopup}) {
      const std::string name(NameOf(type));
      Open(type);
      // Without a tap the alert could wait for the end of the RewardsPopup celebration.
      Tap();
      ErrorNotifier::ShowAlertTranslated("refused");
      Frame();
      Frame();
      ExpectClear("Overlays/alert", name);
      PanelsManager::Close(type);
      FinishAnimations();
    }
  }
}

}  // namespace
}  // namespace Zemlo
