/*
 * Checks what lies over the panels: alerts, the no-connection sign, the maintenance notice and the
 * blockers for reloads, static data and messages. Most tests log in, raise an event or push server
 * data, and look at the overlay after a frame. Some leave a request or a promise open to see how
 * long a blocker stays. Several also check that an overlay keeps away from a screen that has its
 * own say.
 */
#include "framework/core/InputBlock.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

class OverlaysTest : public ShellTest {
 protected:
  // Builds the event from the arguments, hands it to the hub and lets a frame pass, so that a
  // check can follow directly.
  template <class TEvent, class... T>
  void Raise(T... arguments) {
    Phone->Core->EventsHub->Rise(std::make_shared<TEvent>(arguments...));
    Frame();
  }
  // The frame of the given length runs between pausing and resuming and is the time spent in the
  // background. The wait makes sure that the return has been noticed before a test looks at the
  // blocker.
  void ReturnFromBackground(double seconds) {
    Phone->Application->NotifyApplicationPaused(true);
    Frame(seconds);
    Phone->Application->NotifyApplicationPaused(false);
    WaitForState("BackgroundRestoreStarted");
  }
  static bool IsReloading() { return IsShown("reloadBlocker/blocked"); }
};

TEST_F(OverlaysTest, ANewAlertReplacesTheShownOneAndRestartsItsTime) {
  LogIn();
  ErrorNotifier::ShowAlert("I_LINK_GIFT_EXPIRED");
  EXPECT_EQ(Alert(), Translated("I_LINK_GIFT_EXPIRED"));
  // The second alert comes at 3.5 seconds and is still there at 7, so it got its full time. The
  // empty alert changes neither text nor time: 4.1 seconds after the second one the banner is
  // gone.
  Skip(3.5);
  Raise<AlertEventData>("second");
  Skip(3.5);
  Raise<AlertEventData>("");
  EXPECT_EQ(Alert(), "second");
  Skip(0.6);
  EXPECT_EQ(Alert(), "");

  Raise<ErrorEventData>("refused");
  EXPECT_EQ(Alert(), "refused");
  Raise<GameStateEventData>(std::make_shared<GameStateCritical>(), "broken");
  EXPECT_EQ(Alert(), "broken");
  EndGame();
  // After the game has ended there is no banner to show the text. The call may log this error but
  // must return normally.
  ExpectError("MISSING SERVICE LOCATOR");
  ErrorNotifier::ShowAlertTranslated("without a banner");
}

TEST_F(OverlaysTest, TheNoConnectionSignNeedsALastingError) {
  using enum NetworkStatusEvent::StatusType;
  LogIn();
  // The connection comes back after 0.6 seconds, so the sign must not be up at 1.2.
  Raise<NetworkStatusEvent>(Error);
  Frame(0.6);
  Raise<NetworkStatusEvent>(Connected);
  Frame(0.6);
  EXPECT_FALSE(IsShown("noConnection"));

  Raise<NetworkStatusEvent>(Error);
  Frame(0.6);
  // A repeated error must not start the wait anew: the sign has to be up 1.2 seconds after the
  // first error, though the second is just 0.6 old.
  Raise<NetworkStatusEvent>(Error);
  Frame(0.6);
  EXPECT_TRUE(IsShown("noConnection"));
  Raise<NetworkStatusEvent>(ServerDown);
  EXPECT_FALSE(IsShown("noConnection"));
}

TEST_F(OverlaysTest, OnlyALongStayInTheBackgroundBlocksTheScreen) {
  LogIn();
  ReturnFromBackground(9);
  EXPECT_FALSE(IsReloading());
  WaitForState("Refresh");
  // The first return has already recorded a Refresh, which would spoil the count of the second
  // one.
  Phone->Shell.States.clear();

  ReturnFromBackground(11);
  EXPECT_TRUE(IsReloading());
  EXPECT_TRUE(FramesUntil([] { return !IsReloading(); }));
  EXPECT_EQ(std::ranges::count(Phone->Shell.States, "Refresh"), 1);
}

TEST_F(OverlaysTest, TheReloadBlockerWaitsForRequestsInFlight) {
  LogIn();
  Phone->Game.Reload();
  WaitForState("Refresh");
  // A request without an answer has to hold the blocker through the 40 frames below, although the
  // refresh is over. A critical state lifts it all the same.
  Server->Faults.NeverAnswer("logged/player/void");
  Phone->Game.UpdatePlayerData();
  for (int frame = 0; frame < 40; ++frame) Frame();
  EXPECT_TRUE(IsReloading());
  Raise<GameStateEventData>(std::make_shared<GameStateCritical>());
  EXPECT_FALSE(IsReloading());
}

TEST_F(OverlaysTest, TheStaticDataBlockerNeverCoversTheLoadingScreen) {
  LogIn();
  Raise<GameStateEventData>(std::make_shared<GameStateStaticDataDownloading>());
  EXPECT_TRUE(IsShown("staticDataBlocker/blocked"));
  Raise<GameStateEventData>(std::make_shared<GameStateStaticDataDownloaded>());
  EXPECT_FALSE(IsShown("staticDataBlocker/blocked"));
  // The reload blocker has to be gone before the loading screen opens, or the last check of this
  // test would say nothing about that screen.
  ASSERT_TRUE(FramesUntil([] { return !IsReloading(); }));

  Open(PanelType::Loading);
  Raise<GameStateEventData>(std::make_shared<GameStateStaticDataDownloading>());
  EXPECT_FALSE(IsShown("staticDataBlocker/blocked"));
  EXPECT_FALSE(IsReloading());
}

TEST_F(OverlaysTest, AnAnnouncedMaintenanceCountsDownAndThenAsksTheServer) {
  LogIn();
  const auto announce = [&](std::int64_t seconds) {
    // Doubled braces stand for single ones in the format. At time 1000, 124 seconds give
    // {"maintenance_upcomming":1124}.
    Push(Format(R"({{"maintenance_upcomming":{0}}})", Clock->GetUnixTimeSeconds() + seconds));
  };
  announce(-1);
  EXPECT_FALSE(IsShown("maintenanceNotice"));
  announce(124);
  // With 124 seconds to go the notice reads 2m 5s, which is 125, one more than the announced time.
  EXPECT_NE(TextAt("maintenanceNotice").find("2m 5s"), std::string::npos) << TextAt("maintenanceNotice");
  Push(R"({"maintenance_upcomming":0})");
  EXPECT_FALSE(IsShown("maintenanceNotice")) << "it has been called off";
  announce(124);
  Skip(125);
  EXPECT_FALSE(IsShown("maintenanceNotice"));
  EXPECT_TRUE(FramesUntil([&] { return CountRequests("checkmaintenance") == 1; }));
}

TEST_F(OverlaysTest, AnAnnouncedMaintenanceDoesNotCoverTheScreenOfAClosedGame) {
  // Both pushes close the game, one by asking for a newer version and one by a ban. Each round
  // logs in again, so the notice is up before the closing push arrives.
  for (const char* closing : {R"({"version_required":"9.0"})", R"({"banned":true})"}) {
    LogIn();
    Push(Format(R"({{"maintenance_upcomming":{0}}})", Clock->GetUnixTimeSeconds() + 124));
    EXPECT_TRUE(IsShown("maintenanceNotice"));
    Push(closing);
    if (Live().IsBanned()) Raise<ErrorEventData>("You are banned");  // by the next request
    EXPECT_FALSE(IsShown("maintenanceNotice")) << closing;
  }
}

TEST_F(OverlaysTest, TheMessageBlockerFollowsTheNetworkClient) {
  LogIn();
  Raise<MessageEventData>(true, "buying");
  EXPECT_TRUE(IsShown("messageBlocker/blocked"));
  Raise<MessageEventData>(false, "done");
  EXPECT_FALSE(IsShown("messageBlocker/blocked"));

  Push(R"({"maintenance_on":600})");
  WaitForPanel(PanelType::ServerMaintenance);
  Raise<MessageEventData>(true, "paid before the maintenance");
  EXPECT_FALSE(IsShown("messageBlocker/blocked")) << "the screen of the maintenance says it all";
}

TEST_F(OverlaysTest, ABlockedScreenCannotBeLeftUntilTheAnswerHasSettled) {
  // The shop is replaced before the login, as the panel has to be in place when the game is built.
  UseBlankPanel(PanelType::Shop);
  LogIn();
  // Runs the same check for each way in which a promise can end. The optional owns the promise, so
  // that a case can also destroy it without an answer.
  const auto expectBlockUntil = [&](const std::function<void(std::optional<Promise<>>&)>& settle) {
    Open(PanelType::Shop);
    std::optional<Promise<>> answer(std::in_place);
    BlockInputUntil(*answer);
    Frame();
    EXPECT_TRUE(IsShown("messageBlocker/blocked"));
    PressBack();
    EXPECT_EQ(Stack(), "Main Shop");
    settle(answer);
    Frame();
    EXPECT_FALSE(IsShown("messageBlocker/blocked"));
    PressBack();
    EXPECT_EQ(Stack(), "Main");
  };
  expectBlockUntil([](auto& answer) { answer->Resolve(); });
  expectBlockUntil([](auto& answer) { answer->Reject("refused"); });
  // A dropped promise has to lift the block like an answered one, or the screen would stay blocked
  // for good.
  expectBlockUntil([](auto& answer) { answer.reset(); });
}

TEST_F(OverlaysTest, NothingTakesTapsWhileAPanelIsComing) {
  LogIn();
  EXPECT_TRUE(PanelsManager::Show(PanelType::QmarkPanel));
  // Without a panel in loading the loop below would check nothing.
  ASSERT_TRUE(Panels().IsLoadingPanel());
  while (Panels().IsLoadingPanel()) {
    Frame();
    // The blocker must agree with the loading state in every frame, including the one in which the
    // loading ends.
    EXPECT_EQ(IsShown("messageBlocker/blocked"), Panels().IsLoadingPanel());
  }
  EXPECT_EQ(Stack(), "Main QmarkPanel");
}

}  // namespace
}  // namespace Zemlo
