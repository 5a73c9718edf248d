/*
 * Puts a template of small widgets on the canvas of a running game and checks that they follow
 * panels, player data, texts, time and the developer flag. Widgets are found by name, and a child
 * called "on" tells the state of a switch.
 */
#include "engine/app/Application.h"
#include "engine/base/Format.h"
#include "engine/template/Templates.h"
#include "engine/ui/graphic/Image.h"
#include "game/flow/GameServices.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/identity/CountryFlags.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

class GameWidgetsTest : public ShellTest {
 protected:
  GameWidgetsTest() {
    UseBlankPanel(PanelType::Gifts);
    UseBlankPanel(PanelType::Shop, {"_isFullScreen"});
  }
  void OnSceneCreated(SceneObject& canvas) override {
    Application::AddContentFolder("tests/game/shell/widgets/content");
    // This comes after the folder is added and before Create, so that GameWidgets is looked up
    // afresh with the new folder included.
    Templates::Forget();
    Widgets = &Templates::Create("GameWidgets", &canvas);
  }

  Ref<SceneObject> Widgets;
};

TEST_F(GameWidgetsTest, ButtonsAndSwitchesFollowThePanelsAndTheSettings) {
  LogIn();
  EXPECT_TRUE(IsShown("deletion/on"));
  EXPECT_TRUE(IsShown("unknownSetting/on"));
  EXPECT_FALSE(IsShown("devTools/on"));
  EXPECT_EQ(TextAt("server"), "prod");

  Open(PanelType::Shop);
  Press("openGifts");
  EXPECT_EQ(Stack(), "Main Shop Gifts");
  EXPECT_TRUE(IsShown("giftsOpen/on"));
  Press("goHome");
  EXPECT_EQ(Stack(), "Main");
  EXPECT_FALSE(IsShown("giftsOpen/on"));
  Press("alertButton");
  EXPECT_EQ(Alert(), Translated("I_LINK_GIFT_EXPIRED"));

  // The id differs from the hero's own, which would switch the button off by itself, so the
  // missing request must come from the build.
  Widgets->GetComponent<HeroIdProperty>()->SetValue(MyId() + 1);
  Press("loginAs");
  Settle();
  EXPECT_EQ(CountRequests("player/console"), 0) << "a production build";
}

TEST_F(GameWidgetsTest, ViewsFollowTheTextsThePlayerAndTheTime) {
  LogIn();
  EXPECT_TRUE(IsShown("translated/on"));
  EXPECT_FALSE(IsShown("untranslated/on"));
  // Two countries in turn catch a flag that is set once and then no longer updated.
  for (const char* country : {"PL", "JP"}) {
    Push(Format(R"({{"player":{{"cc":"{0}"}}}})", country));
    EXPECT_EQ(Widgets->Find("flag")->GetComponent<Image>()->CurrentSprite(),
              GameServices::GetService<CountryFlags>()->GetFlag(country));
  }

  EXPECT_TRUE(IsShown("firstItem"));
  // Switching the widgets off and on starts the timed ones again, so the two seconds below count
  // from here.
  Widgets->SetActive(false);
  Widgets->SetActive(true);
  EXPECT_FALSE(IsShown("closed/on"));
  Pass(2);
  EXPECT_TRUE(IsShown("secondItem"));
  EXPECT_FALSE(IsShown("brief"));
  EXPECT_TRUE(IsShown("closed/on"));
}

TEST_F(GameWidgetsTest, ADeveloperCanAskToLogInAsAnotherPlayer) {
  // The flag is set before LogIn so that the session begins as a developer's.
  IsDeveloper = true;
  LogIn();
  EXPECT_TRUE(IsShown("devTools/on"));
  Widgets->GetComponent<HeroIdProperty>()->SetValue(MyId());
  EXPECT_FALSE(IsShown("loginAs/on"));
  Widgets->GetComponent<HeroIdProperty>()->SetValue(77);
  EXPECT_TRUE(IsShown("loginAs/on"));

  // The answer must be in place before the press sends the request, since the reload waited for
  // below follows from it.
  Server->Faults.AnswerWith("player/console", {{"console", {{"ok", true}}}});
  Press("loginAs");
  WaitForState("SoftReloadStarted");
  EXPECT_NE(Phone->Game.LastJsonOf("player/console").find(".login 77"), std::string::npos);
}

}  // namespace
}  // namespace Zemlo
