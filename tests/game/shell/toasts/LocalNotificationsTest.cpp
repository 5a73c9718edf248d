/*
 * Pushes server data into a logged-in game and watches the toasts that slide in one after another.
 * Gifts go in as JSON, and the tests read the resulting toasts back as text while they move the
 * clock. Toasts must wait behind a celebration and vanish on a restart or for maintenance. The
 * last tests raise the hero's level and look for the panel about a new place in the guild.
 */
#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/Player.h"
#include "game/shell/contracts/configs/GuildRankingPositionChangedPanelConfig.h"
#include "game/shell/toasts/LocalNotificationModule.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

class LocalNotificationsTest : public ShellTest {
 protected:
  static constexpr double SecondsPerToast = 4;

  LocalNotificationsTest() {
    // Blank panels stand in for these two, which also lets the last test read the config that the
    // ranking panel was given.
    UseBlankPanel(PanelType::LevelUp);
    UseBlankPanel(PanelType::GuildRankingPositionChangedPanel);
  }
  void OnSceneCreated(SceneObject& canvas) override { Templates::Create("Toasts", &canvas); }

  // Sends gifts that the server has granted just now.
  void PushGifts(const std::vector<std::string>& gifts) {
    std::string all;
    for (const std::string& gift : gifts) {
      // The id is both the key and a field of the gift, so the first one becomes
      // "900001":{"id":900001,...}. The counter is never reset within a test, so a later push does
      // not repeat an id.
      all += Format("{0}\"{1}\":{{\"id\":{1},\"ts\":{2},{3}}}", all.empty() ? "" : ",", ++_lastGift,
                    Clock->GetUnixTimeSeconds(), gift);
    }
    Push("{\"gifts\":{" + all + "}}");
  }

  // The guild's members change at the same time.
  void RaiseLevel() {
    // Format turns doubled braces into single ones, which leaves {0} for the guild's id and {1}
    // for the hero's own entry among its members.
    Push(Format(R"({{"player":{{"lvl":500}},"guilds":{{"{0}":{{"members":{{"{1}":{{"lvl":500}}}}}}}}}})",
                Live().Player->GuildId.Value(), Live().Player->GetId()));
  }

  // The text of the toast on screen, or an empty string.
  std::string Toast() {
    // Every call moves the time on by a second, so calling this in a loop samples the screen once
    // a second.
    Pass(1);  // it slides in
    return IsShown("Toasts/plate/detail") ? TextAt("Toasts/plate/detail") : "";
  }

 private:
  std::int64_t _lastGift = 900'000;
};

TEST_F(LocalNotificationsTest, ShowsOneToastForEachGiftThatMatters) {
  LogIn();
  const std::int64_t now = Clock->GetUnixTimeSeconds();
  Pass(2);
  const std::string sender = R"("sender":)" + std::to_string(MyId());
  const std::string me = Live().Player->Name.Value();
  // An empty text means that no toast may appear: energy with a count of 0 is silent, while 250
  // lost experience shows as -250. The XpProtect gift is silent here and shows further down, once
  // xpsafe lies in the future.
  const std::pair<std::string, std::string> cases[] = {
      {R"("layout":"Normal","type":"Energy","cnt":25,)" + sender, "<b>" + me + "</b>: +25"},
      {R"("layout":"Normal","type":"Energy","cnt":0,)" + sender, ""},
      {R"("layout":"XpLost","cnt":250,)" + sender, "<b>" + me + "</b>: -250 experience"},
      {R"("layout":"ShieldLost","cnt":0)", Translated("T_TOAST_SHIELD_LOST")},
      {R"("layout":"XpProtect")", ""},
      {R"("layout":"Battle","cnt":9)", ""},
  };
  for (const auto& [gift, text] : cases) {
    PushGifts({gift});
    EXPECT_EQ(Toast(), text) << gift;
    // Together with the second spent in Toast() this makes five, more than the four that a toast
    // gets, so the next case starts with an empty screen.
    Pass(SecondsPerToast);
    EXPECT_EQ(Toast(), "") << gift;
  }
  // The time in now was read before the cases ran, so a little less than 7200 seconds remain and
  // the text says 1h instead of 2h.
  Push(Format("{{\"player\":{{\"xpsafe\":{0}}}}}", now + 7200));
  PushGifts({R"("layout":"XpProtect")"});
  EXPECT_NE(Toast().find("1h"), std::string::npos) << Toast();
}

TEST_F(LocalNotificationsTest, ToastsFollowEachOtherAndABrokenOneIsSkipped) {
  LogIn();
  Pass(2);
  auto& modules = OnScreen::Get("Toasts/modules");
  PushGifts({R"("layout":"Normal","type":"Gems","cnt":1)", R"("layout":"Normal","type":"Gems","cnt":2)"});
  auto* module = modules.GetComponent<LocalNotificationModule>();
  struct Nothing : NotificationSlotConfig {};
  ExpectError("the toast has no template");
  // The type Nothing is local to this test, so no template can belong to it. The queue must log
  // the error and carry on.
  module->QueueNotification(NotificationConfig{.Slot = nullptr, .Config = std::make_shared<Nothing>(), .Priority = 0});
  std::string seen;
  for (int second = 0; second < 12; ++second) {
    const std::string toast = Toast();
    // A toast stays up for several samples, and comparing with the end of the string adds it only
    // once while keeping the order.
    if (!toast.empty() && !seen.ends_with(toast)) seen += toast;
  }
  EXPECT_EQ(seen, "<b>Coach Max</b>: +1<b>Coach Max</b>: +2");
}

TEST_F(LocalNotificationsTest, AToastIsNotShownOnceItsNewsIsOver) {
  struct PassingNews : NotificationSlotGiftConfig {
    explicit PassingNews(std::int64_t end) : NotificationSlotGiftConfig(std::make_shared<Parts::Gift>()), End(end) {}
    bool IsOver(std::int64_t now) const override { return now >= End; }
    std::int64_t End;
  };
  LogIn();
  Pass(2);
  auto* module = OnScreen::Get("Toasts/modules").GetComponent<LocalNotificationModule>();
  // At least 17 seconds go by before the second look: 15 here and one in each Toast(). News with
  // 20 seconds left is still current when the popup closes, and news with 10 is over.
  for (const int secondsLeft : {20, 10}) {
    Open(PanelType::RewardsPopup);
    module->QueueNotification(std::make_shared<PassingNews>(Clock->GetUnixTimeSeconds() + secondsLeft), 1);
    Pass(15);
    EXPECT_EQ(Toast(), "") << "it covers a celebration";
    PressBack();
    EXPECT_NE(Toast().empty(), secondsLeft == 20) << secondsLeft;
    Pass(SecondsPerToast);
  }
}

TEST_F(LocalNotificationsTest, ARestartDismissesAllToasts) {
  LogIn();
  Pass(2);
  PushGifts({R"("layout":"XpLost","cnt":1)", R"("layout":"XpLost","cnt":2)"});
  EXPECT_NE(Toast(), "");
  EnterGameState<GameStateStartup>();
  Frame();
  EXPECT_FALSE(IsShown("Toasts/plate"));
  // The second gift was still waiting its turn, so enough time passes for it to appear if the
  // restart had kept it.
  Pass(SecondsPerToast);
  EXPECT_EQ(Toast(), "");
}

// Its panel would replace the screen that gets the game home.
TEST_F(LocalNotificationsTest, NoToastCoversTheMaintenanceScreen) {
  LogIn();
  Pass(2);
  PushGifts({R"("layout":"XpLost","cnt":1)"});
  EXPECT_NE(Toast(), "");
  Push(R"({"maintenance_on":600})");
  WaitForPanel(PanelType::ServerMaintenance);
  Frame();
  EXPECT_FALSE(IsShown("Toasts/plate"));
}

TEST_F(LocalNotificationsTest, AnotherHeroStartsFromItsOwnPlaceInTheGuild) {
  LogIn();
  // As when the game starts again.
  for (auto* module : OnScreen::Get("Toasts/modules").GetComponents<LocalNotificationModule>()) module->ClearCache();
  // With the cache cleared there is no earlier place to compare with, so even a jump to level 500
  // must not bring up the ranking panel.
  RaiseLevel();
  Open(PanelType::LevelUp);
  Panels().ClosePanel(PanelType::LevelUp);
  FinishAnimations();
  EXPECT_EQ(Stack(), "Main");
}

TEST_F(LocalNotificationsTest, ALevelUpShowsTheNewPlaceInTheGuild) {
  LogIn();
  Open(PanelType::LevelUp);
  Panels().ClosePanel(PanelType::LevelUp);
  FinishAnimations();
  EXPECT_EQ(Stack(), "Main") << "the place has not changed";

  RaiseLevel();
  // The test does not close the level-up panel this time, so it waits directly for the ranking
  // panel that follows.
  PanelsManager::Show(PanelType::LevelUp);
  WaitForPanel(PanelType::GuildRankingPositionChangedPanel);
  const auto* config = dynamic_cast<const GuildRankingPositionChangedPanelConfig*>(
      Blank(PanelType::GuildRankingPositionChangedPanel).LastConfig.get());
  // The cast gives null for a config of another type, and the assertion stops the test before its
  // fields are read.
  ASSERT_NE(config, nullptr);
  EXPECT_EQ(config->NewPlace, 1);
  EXPECT_GT(config->OldPlace, 1);
  EXPECT_FALSE(config->PromotedFromTutorial);
}

}  // namespace
}  // namespace Zemlo
