/*
 * Tests the panels manager in a whole game with a simulated server: the panel stack, the draw
 * order of panels and menus, restarts, server notices, popups in the queue and downloads before a
 * panel opens. The fixture swaps many panels for blank ones before the game starts and adds
 * recording services when the scene is created. Tests then open panels, change the server's world
 * or raise events, and read the stack, the recorded calls and the counted requests.
 */
#include "engine/template/Templates.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/diagnostics/errors/FreezeDetector.h"
#include "game/config/rewards/Items.h"
#include "game/flow/GameServices.h"
#include "game/flow/player/SocialActions.h"
#include "game/flow/start/ServerActions.h"
#include "game/shell/contracts/configs/GameUpdateRequiredPanelConfig.h"
#include "game/shell/contracts/configs/GuildSearchPanelConfig.h"
#include "game/shell/contracts/configs/RewardsPopupConfig.h"
#include "game/shell/contracts/services/IDeepLinks.h"
#include "game/shell/contracts/services/IResourcesCleaner.h"
#include "game/shell/panels/HomePopup.h"
#include "server/game/World.h"
#include "services/platform/ISocialLoginManager.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// Writes down the calls that the manager makes to other services.
struct ServiceCalls : IDeepLinks, IScreenLoadMonitor {
  // Writes into the string of its owner, so that the end of a load appears in order among the
  // other calls. The reference requires the owner to outlive the record, and the fixture keeps it
  // alive.
  struct Record : IScreenLoadRecord {
    explicit Record(std::string& calls) : Calls(calls) {}
    void End() override { Calls += "end;"; }
    void Invalidate() override { Calls += "invalid;"; }
    std::string& Calls;
  };

  void SetLoggedIn(bool) override { Calls += "logged in;"; }
  void SendDeepLinks() override { Calls += "links;"; }
  // A load is written as "create" or "show" with the panel's name, depending on whether it is a
  // cold start.
  std::unique_ptr<IScreenLoadRecord> OpenScreen(const Halvik::PanelType& type, bool coldStart) override {
    Calls += (coldStart ? "create " : "show ") + type.Name() + ";";
    return std::make_unique<Record>(Calls);
  }
  void BeginBattleLoading(bool) override { Calls += "battle;"; }
  void EndBattleLoading() override { Calls += "battle end;"; }

  std::string Calls;
};

struct CountingCleaner : IResourcesCleaner {
  // Counts forced and ordinary cleanings apart and does not run the callback it is given.
  void Clean(std::function<void()>, bool force, bool) override { ++(force ? Forced : Ordinary); }
  int Forced = 0;
  int Ordinary = 0;
};

// Rewards without a view are left out of the popup.
struct ViewOfAnyReward : ItemBase {
  void Setup(IItemConfig&) override {}
  // Accepts whatever config comes, so that the popup drops none of a test's rewards.
  bool IsValid(const IItemConfig&) const override { return true; }
};

// A platform where the same account is always signed in. Login reports success before it returns.
struct SignedInPlatform : ISocialLoginManager {
  bool IsAuthorized() const override { return true; }
  std::string AuthorizedUserId() const override { return "google-7"; }
  void Login(std::function<void(bool)> onFinished) override { onFinished(true); }
};

class PanelsManagerTest : public ShellTest {
 protected:
  // Panels are replaced in the constructor, before a test can start the game. The listed fields
  // decide how a blank panel treats the rest of the screen, and the tests of the draw order rely
  // on them: Battle is full screen, while Gifts keeps the top menu and the chat notifier.
  PanelsManagerTest() {
    for (PanelType type : {PanelType::GuildSearch, PanelType::GuildKicked, PanelType::GameUpdateRequired,
                           PanelType::ServerMaintenance, PanelType::Battle}) {
      UseBlankPanel(type, {"_isFullScreen"});
    }
    UseBlankPanel(PanelType::RewardsPopup);
    UseBlankPanel(PanelType::Gifts, {"_showsTopMenu", "_showsChatNotifier"});
  }

  // IsSignedIn is read here, so a test has to set it before it logs in. One object serves both as
  // deep links and as load monitor, which keeps their calls in a single record.
  void OnSceneCreated(SceneObject& canvas) override {
    canvas.AddComponent<Items>().Add(canvas.AddComponent<ViewOfAnyReward>());
    Phone->Core->AddService<IDeepLinks>(Recorded);
    Phone->Core->AddService<IScreenLoadMonitor>(Recorded);
    Phone->Core->AddService<IResourcesCleaner>(Cleaner);
    if (IsSignedIn) Phone->Core->AddService<ISocialLoginManager>(std::make_shared<SignedInPlatform>());
  }

  // The active children of the panels' root, from the bottom.
  static std::string DrawOrder() {
    // Hidden children are skipped, so a menu that is switched off does not appear in the text.
    std::string names;
    for (const auto& child : Panels().Host().Children()) {
      if (child->IsActive()) names += (names.empty() ? "" : " ") + child->Name();
    }
    return names;
  }
  // Changes the server's world alone; the phone learns of it with a later request. The member is
  // erased first, as that needs the guild id which is then set to 0. A kickedFrom of 0 means that
  // the player left, a guild id means a kick.
  void LeaveGuildOnServer(std::int64_t kickedFrom) {
    Server->WithWorld([&](Server::World& world) {
      auto& me = world.Players[MyId()];
      std::erase(world.Guilds[me.Guild].Members, me.Id);
      me.Guild = 0;
      me.KickedFrom = kickedFrom;
    });
  }
  // Leaves the platform account linked to another player, and starts without a login token.
  void StartWithTakenAccount() {
    // The first login links the platform account to its player. Emptying the token makes the next
    // start come as a new player with that same account, which the server finds taken. A failed
    // ASSERT ends this helper but not the test that called it.
    IsSignedIn = true;
    LogIn();
    ASSERT_EQ(CountRequests("player/setplatformid"), 1);
    Phone->Game.LocalData->Token->Set("");
    StartGame();
    WaitForPanel(PanelType::Confirm);
    EXPECT_EQ(TextAt("Confirm/message"), Translated("T_ACCOUNT_ALREADY_EXISTS_WARNING"));
    // Requests are counted anew for each start. The login has to wait for the answer to the
    // question, so there must be no player/init yet.
    EXPECT_EQ(CountRequests("player/init"), 0);
  }

  const std::shared_ptr<ServiceCalls> Recorded = std::make_shared<ServiceCalls>();
  const std::shared_ptr<CountingCleaner> Cleaner = std::make_shared<CountingCleaner>();
  bool IsSignedIn = false;
};

TEST_F(PanelsManagerTest, PreloadsTheBattleAndShowsHomeAfterTheFirstLogin) {
  LogIn();
  EXPECT_EQ(Stack(), "Main");
  // The battle is loaded and ended once in advance without being left open, which the next check
  // confirms.
  EXPECT_NE(Recorded->Calls.find("show Battle;battle end;"), std::string::npos) << Recorded->Calls;
  EXPECT_FALSE(PanelsManager::IsPanelShowed(PanelType::Battle));
  EXPECT_TRUE(Panels().WasFirstPanelDisplayed().IsResolved());
  EXPECT_EQ(Cleaner->Forced, 1);
  EXPECT_GT(Cleaner->Ordinary, 0);
  EXPECT_EQ(CountRequests("player/init"), 1);
}

TEST_F(PanelsManagerTest, ARestartGoesThroughTheLoadingScreenAndRestoresTheHud) {
  LogIn();
  // Just a top menu is handed over. It takes the place of the default one, while the bottom menu,
  // given as null, stays at its default.
  Panels().LoadCustomTutorialPrefabs(&SceneObject::Create("tutorialMenu", nullptr, false), nullptr, nullptr);
  EXPECT_TRUE(IsShown("topMenu/tutorialMenu"));
  EXPECT_FALSE(IsShown("topMenu/default"));
  EXPECT_TRUE(IsShown("bottomMenu/default"));
  Open(PanelType::Gifts);

  Phone->Game.Restart();
  WaitForPanel(PanelType::Loading);
  EXPECT_EQ(DrawOrder(), "Loading");
  // The promise was resolved by the first start. It has to be pending again, so that waiting code
  // waits for the home screen of this start.
  EXPECT_TRUE(Panels().WasFirstPanelDisplayed().IsPending());
  WaitForPanel(PanelType::Main);
  EXPECT_FALSE(IsShown("topMenu/tutorialMenu"));
  EXPECT_TRUE(IsShown("topMenu/default"));
  EXPECT_EQ(Cleaner->Forced, 2);
}

TEST_F(PanelsManagerTest, ARestartHidesTheHudBeforeTheLoadingScreenIsLoaded) {
  // The real loading screen needs some frames to load, and this test is about the gap before it
  // appears.
  UseRealPanel(PanelType::Loading);
  ExpectError("cannot find app tracking");
  LogIn();
  EXPECT_TRUE(IsShown("bottomMenu/default"));
  PanelsManager::Show(PanelType::QmarkPanel);
  EXPECT_EQ(Stack(), "Main") << "it is still being loaded";
  // The event goes straight to the manager, so the check can follow before a frame has passed.
  GameStateEventData startup(std::make_shared<GameStateStartup>());
  Panels().OnEvent(startup);
  EXPECT_EQ(Stack(), "");
  EXPECT_FALSE(IsShown("bottomMenu/default"));
  // The panel was still being loaded when the restart came. It must not turn up afterwards over
  // the loading screen.
  for (int frame = 0; frame < 5; ++frame) {
    Frame();
    EXPECT_FALSE(PanelsManager::IsPanelShowed(PanelType::QmarkPanel));
  }
  Settle();
  EXPECT_EQ(Stack(), "Loading");
}

// Another screen would end the start that the loading screen runs, and the game would never get home.
TEST_F(PanelsManagerTest, OnlyTheLoginLeadsOnFromTheLoadingScreen) {
  LogIn();
  Phone->Game.Restart();
  WaitForPanel(PanelType::Loading);
  for (PanelType screen : {PanelType::Battle, PanelType::Main}) {
    const Promise<PanelEnd> over = PanelsManager::Open(screen);
    Frame();
    EXPECT_EQ(Stack(), "Loading");
    // A refused screen has to resolve its promise, or a caller that waits for the end of the panel
    // would wait for good.
    EXPECT_TRUE(over.IsResolved()) << NameOf(screen);
  }
  Panels().AfterJoinedGuild();
  EXPECT_EQ(Stack(), "Loading");
  EXPECT_FALSE(Panels().IsFirstPanelDisplayed()) << "or popups would open before the login";
  PanelsManager::Show(PanelType::Gifts);
  Frame();
  EXPECT_EQ(Stack(), "Loading Gifts") << "popups leave the screen as it is";
  WaitForPanel(PanelType::Main);
  EXPECT_EQ(Stack(), "Main");
}

TEST_F(PanelsManagerTest, APopupCoversTheHudPartsThatItDoesNotShow) {
  LogIn();
  EXPECT_EQ(DrawOrder(), "Main topMenu bottomMenu");
  Open(PanelType::Gifts);
  // Gifts shows the top menu and the chat notifier, so both are drawn above it, and the bottom
  // menu stays covered below. RewardsPopup shows neither and goes on top of everything.
  EXPECT_EQ(DrawOrder(), "Main bottomMenu Gifts chatNotifier topMenu");
  Open(PanelType::RewardsPopup);
  EXPECT_EQ(DrawOrder(), "Main bottomMenu Gifts chatNotifier topMenu RewardsPopup");

  Panels().Close(3);
  FinishAnimations();
  // With the popups gone, the menus have to return to their usual places above the home screen.
  EXPECT_EQ(DrawOrder(), "Main topMenu bottomMenu");
  Open(PanelType::Battle);
  EXPECT_EQ(DrawOrder(), "Battle");
}

TEST_F(PanelsManagerTest, TheHudFadesInWithItsScreen) {
  LogIn();
  Open(PanelType::Battle);
  PanelsManager::Show(PanelType::Main);
  const auto alphaOf = [](std::string_view name) {
    return Panels().Host().Find(name)->GetComponent<CanvasGroup>()->Alpha();
  };
  Frame();
  Frame();
  // Being below 1 shows that the fade is still running. Otherwise the comparison below would also
  // hold for two finished fades.
  EXPECT_LT(alphaOf("topMenu"), 1);
  EXPECT_EQ(alphaOf("topMenu"), alphaOf("Main"));
  FinishAnimations();
  EXPECT_EQ(alphaOf("topMenu"), 1);
}

TEST_F(PanelsManagerTest, APlayerWithoutAGuildSearchesForOne) {
  LogIn();
  LeaveGuildOnServer(0);
  // New data in a running game leaves a player without a guild where they are. The search opens
  // with the next start.
  Phone->Game.UpdatePlayerData();
  Settle();
  EXPECT_EQ(Stack(), "Main") << "leaving is not a kick";

  StartGame();
  WaitForPanel(PanelType::GuildSearch);
  const auto& config = dynamic_cast<const GuildSearchPanelConfig&>(*Blank(PanelType::GuildSearch).LastConfig);
  // The search opened by the start cannot create a guild, keeps the bottom part and does not close
  // on a tap.
  EXPECT_TRUE(!config.CanCreateGuild && config.ShowBottom && !config.TapToClose);
  Panels().AfterJoinedGuild();
  EXPECT_EQ(Stack(), "Main");
}

TEST_F(PanelsManagerTest, TheCloseActionOfAHomePopupRunsOnceHoweverItEnds) {
  LogIn();
  // Each case ends the popup in another way, and its action must run exactly once, whether or not
  // the popup was ever visible.
  const std::pair<std::string_view, std::function<void()>> endings[] = {
      {"the player closes it", [this] { PressBack(); }},
      {"another screen replaces it", [this] { Open(PanelType::Battle); }},
      {"the player joins a guild", [] { Panels().AfterJoinedGuild(); }},
      {"the game restarts while it is open", [this] { Phone->Game.Restart(); }},
      {"the game restarts while it waits", [this] { Phone->Game.Restart(); }},
  };
  for (const auto& [name, end] : endings) {
    int closes = 0;
    // Another popup is opened first, so that the queued one is still waiting when the restart
    // comes.
    if (name.ends_with("waits")) Panels().ShowPanel(PanelType::Gifts, nullptr, 0, 0);
    EXPECT_TRUE(
        PanelsManager::EnqueueHomePopup(PanelType::RewardsPopup, std::make_shared<HomePopupConfig>([&] { ++closes; })));
    Settle();
    EXPECT_EQ(closes, 0) << name;
    end();
    EXPECT_TRUE(FramesUntil([&] { return closes == 1; })) << name;
    // The battle replaced the popup and is still open. Going back brings the game home, where the
    // next case has to begin.
    if (Stack() == "Main Battle") PressBack();
    WaitForPanel(PanelType::Main);
    // Counting again at home would reveal a second run that came late.
    EXPECT_EQ(closes, 1) << name;
  }
}

TEST_F(PanelsManagerTest, APopupThatWaitedForTheLoadingScreenOpensAtHome) {
  LogIn();
  Phone->Game.Restart();
  WaitForPanel(PanelType::Loading);
  // The popup is accepted while the loading screen is up, but it has to wait until the home screen
  // has opened.
  EXPECT_TRUE(PanelsManager::EnqueuePopup(PanelType::Gifts));
  WaitForPanel(PanelType::Gifts);
  EXPECT_EQ(Stack(), "Main Gifts");
}

TEST_F(PanelsManagerTest, AKickRestartsTheGameOnce) {
  LogIn();
  LeaveGuildOnServer(Live().Player->GuildId.Value());
  Phone->Game.UpdatePlayerData();
  WaitForPanel(PanelType::GuildKicked);
  // One player/init belongs to the login and one to the restart after the kick.
  EXPECT_EQ(CountRequests("player/init"), 2);

  Open(PanelType::GuildSearch);
  // The record is cleared so that it shows what the next update causes. The same kick must not
  // restart the game again.
  Phone->Shell.States.clear();
  Phone->Game.UpdatePlayerData();
  Settle();
  EXPECT_EQ(Phone->Shell.TakeStates(), "");
}

TEST_F(PanelsManagerTest, AKickRestartsTheGameWhileTheLoadingScreenFades) {
  UseRealPanel(PanelType::Loading);
  ExpectError("cannot find app tracking");
  LogIn();
  Phone->Game.Restart();
  ASSERT_TRUE(FramesUntil([] { return Stack() == "Loading"; }));
  // These waits stop at the first frame with the given stack. The real loading screen has left the
  // stack by then but is still fading, and the kick must not get lost in that moment.
  ASSERT_TRUE(FramesUntil([] { return Stack() == "Main"; }));
  LeaveGuildOnServer(Live().Player->GuildId.Value());
  Phone->Game.UpdatePlayerData();
  Settle();
  WaitForPanel(PanelType::GuildKicked);
}

TEST_F(PanelsManagerTest, ServerNoticesReplaceAllPanels) {
  LogIn();
  Open(PanelType::Gifts);
  Push(R"({"maintenance_on":600})");
  EXPECT_EQ(Stack(), "ServerMaintenance");
  // From here on a queued popup, the home screen, a joined guild and a login each try to replace
  // the notice, and all must fail. Another notice from the server, the required update, may do so.
  EXPECT_FALSE(PanelsManager::EnqueuePopup(PanelType::Gifts));
  EXPECT_FALSE(PanelsManager::Show(PanelType::Main));
  Panels().AfterJoinedGuild();
  EnterGameState<GameStatePlayerLoggedIn>();
  Settle();
  EXPECT_EQ(Stack(), "ServerMaintenance");

  Server->Faults.Push(R"({"version_required":"2.1.0"})");
  WaitForPanel(PanelType::GameUpdateRequired);
  EXPECT_EQ(Stack(), "GameUpdateRequired");
  const PanelConfig& config = *Blank(PanelType::GameUpdateRequired).LastConfig;
  EXPECT_EQ(dynamic_cast<const GameUpdateRequiredPanelConfig&>(config).MinVersion, "2.1.0");
}

TEST_F(PanelsManagerTest, NoFrameIsBlackWhileOneScreenReplacesAll) {
  LogIn();
  Panels().ForceCloseAllPanels();
  PanelsManager::Show(PanelType::QmarkPanel);  // for the first time
  // No frame passes between closing everything and this check, so the panel has to be visible at
  // once, even if it has not been loaded before.
  EXPECT_TRUE(IsShown("QmarkPanel"));
}

// Only the maintenance screen asks the server again, so the game would never get home without it.
TEST_F(PanelsManagerTest, PopupsDoNotHoldBackAServerNotice) {
  LogIn();
  EXPECT_TRUE(PanelsManager::EnqueuePopup(PanelType::QmarkPanel));
  // The notice has to arrive while the popup is still being loaded, or the test would not cover
  // the case it is about.
  EXPECT_TRUE(Panels().IsLoadingPanel());
  GameStateEventData maintenance(std::make_shared<GameStateMaintenance>());
  Panels().OnEvent(maintenance);
  WaitForPanel(PanelType::ServerMaintenance);
  Settle();
  EXPECT_EQ(Stack(), "ServerMaintenance");
}

TEST_F(PanelsManagerTest, ConfirmingMovesATakenAccountToTheNewPlayer) {
  StartWithTakenAccount();
  Press("Confirm/yes");
  WaitForPanel(PanelType::Main);
  // The first request of this start found the account taken, and the second one moves it to the
  // new player.
  EXPECT_EQ(CountRequests("player/setplatformid"), 2);
}

TEST_F(PanelsManagerTest, DismissingTheAccountQuestionStillLogsIn) {
  StartWithTakenAccount();
  PressBack();
  WaitForPanel(PanelType::Main);
  // Without a yes there is no second request, so the account stays with its earlier player while
  // the login goes on.
  EXPECT_EQ(CountRequests("player/setplatformid"), 1);
}

TEST_F(PanelsManagerTest, AReloadRefreshesTheActivePanels) {
  LogIn();
  Open(PanelType::Battle);
  Phone->Game.Reload();
  WaitForState("Refresh");
  Frame();
  EXPECT_EQ(Blank(PanelType::Battle).Refreshes, 1);
  // The battle covers the home screen, which therefore does not count as active.
  EXPECT_EQ(Blank(PanelType::Main).Refreshes, 0);
}

TEST_F(PanelsManagerTest, OutdatedStaticDataIsDownloadedBeforeAPanelOpens) {
  LogIn();
  const int downloads = CountRequests("getstaticdata");
  // A newer time from the server makes the loaded static data outdated. The panel then has to wait
  // for the download, and the stack stays as it was until then.
  Live().StaticDataTs.Update(Live().StaticDataTs.Value() + 1);
  PanelsManager::Show(PanelType::Gifts);
  EXPECT_EQ(Stack(), "Main");
  WaitForPanel(PanelType::Gifts);
  EXPECT_EQ(CountRequests("getstaticdata"), downloads + 1);
  EXPECT_EQ(Phone->Game.Requests.back().Name, "getstaticdataab");

  Live().StaticDataTs.Update(Live().StaticDataTs.Value() + 1);
  // The data is outdated again, yet the maintenance screen must open at once, without waiting for
  // a download.
  PanelsManager::Show(PanelType::ServerMaintenance);
  EXPECT_EQ(Stack(), "Main ServerMaintenance");
}

TEST_F(PanelsManagerTest, AFailedDownloadNeitherStopsThePanelNorLeavesABlocker) {
  LogIn();
  Server->Faults.Refuse("getstaticdata", "Not now");
  Live().StaticDataTs.Update(Live().StaticDataTs.Value() + 1);
  Open(PanelType::Gifts);
  EXPECT_TRUE(FramesUntil([] { return !IsShown("blocked"); }));
  // The refused download is recorded as failed and causes no restart, while Gifts opens with the
  // data at hand.
  EXPECT_EQ(Phone->Shell.TakeStates(), "StaticDataDownloading StaticDataDownloadFailed");
}

TEST_F(PanelsManagerTest, TheWayHomeShowsNoScreenInBetween) {
  UseBlankPanel(PanelType::Hero, {"_isFullScreen", "_canBackToThisPanel"});
  UseBlankPanel(PanelType::Shop, {"_isFullScreen"});
  LogIn();
  // The menu is created and switched on by hand, so that the test has a home button to press.
  Templates::Create("BottomMenu", &Panels().Host()).SetActive(true);
  Open(PanelType::Hero);
  Open(PanelType::Shop);
  // Hero can be returned to from Shop. If the way home led through it, it would be set up again
  // and this number would grow.
  const int setups = Blank(PanelType::Hero).Setups;
  Press("BottomMenu/home");
  FinishAnimations();
  EXPECT_EQ(Stack(), "Main");
  EXPECT_EQ(Blank(PanelType::Hero).Setups, setups);
}

TEST_F(PanelsManagerTest, AFreezeReportNamesTheLastTwoPanels) {
  LogIn();
  // The detector is created before the panels open, so that it can follow both of them.
  const auto detector = ErrorLogger::FreezeDetector::Create(*Phone->Core);
  Open(PanelType::Gifts);
  Open(PanelType::Confirm);
  EXPECT_NE(detector->GetLogInfo().find("current panel: Confirm\nprevious panel: Gifts"), std::string::npos)
      << detector->GetLogInfo();
}

TEST_F(PanelsManagerTest, OnlyListedScreensStayInMemory) {
  LogIn();
  Open(PanelType::Confirm);
  PanelsManager::Close(PanelType::Confirm);
  FinishAnimations();
  // Once the closing animation is over, the manager must hold no instance of the panel.
  EXPECT_EQ(Panels().FindCurrentPanel(PanelType::Confirm), nullptr);
}

TEST_F(PanelsManagerTest, APanelWithoutATemplateIsRefused) {
  LogIn();
  // Each refused name logs one of these errors, and the caller gets false.
  ExpectError("there is no panel \"NoSuchPanel\"");
  ExpectError("there is no panel \"None\"");
  EXPECT_FALSE(PanelsManager::Show("NoSuchPanel"));
  EXPECT_FALSE(PanelsManager::EnqueuePopup(PanelType::None));
  Open(PanelType::Gifts);
  EndGame();
  // The game has ended, so the static calls have no manager to work with. They must answer false
  // and null instead of failing.
  EXPECT_FALSE(PanelsManager::Show(PanelType::Gifts));
  EXPECT_EQ(PanelsManager::GetShowedPanel(PanelType::Gifts), nullptr);
}

TEST_F(PanelsManagerTest, ADeepLinkShowsItsRewardOrTheReasonForNone) {
  LogIn();
  Play().SocialActions->SendDeepLinks("https://example.com/welcome", {});
  WaitForPanel(PanelType::RewardsPopup);
  const auto& config = dynamic_cast<const RewardsPopupConfig&>(*Blank(PanelType::RewardsPopup).LastConfig);
  EXPECT_FALSE(config.Rewards.empty());
  EXPECT_EQ(config.Label, Translated("T_SPECIAL_GIFT"));
  EXPECT_TRUE(config.DelayAndExecuteRewards);
  // Showing the popup uses the reward up, so it cannot be shown a second time from the stored
  // data.
  EXPECT_TRUE(Live().DeepLinkReward->Get().empty());
  PressBack();

  Play().SocialActions->SendDeepLinks("https://example.com/welcome", {});
  Settle();
  EXPECT_EQ(Alert(), Translated("I_LINK_GIFT_ALREADY_RECEIVED"));
  // This link is refused for another reason, whose text contains the number 10.
  Play().SocialActions->SendDeepLinks("https://example.com/veteran", {});
  Settle();
  EXPECT_NE(Alert().find("10"), std::string::npos) << Alert();
  // The two refused links must not have opened the popup again.
  EXPECT_EQ(Blank(PanelType::RewardsPopup).Setups, 1);
}

TEST_F(PanelsManagerTest, AFullDiskAlertsAndRestarts) {
  LogIn();
  Phone->Core->EventsHub->Rise(
      std::make_shared<DiskIsFullEventData>(std::make_exception_ptr(std::runtime_error("no space"))));
  WaitForState("SoftReloadStarted");
  // The alert has to be readable while the restart is already under way.
  EXPECT_EQ(Alert(), Translated("I_DISK_IS_FULL"));
  WaitForState("Startup");
}

TEST_F(PanelsManagerTest, AClickReportNamesThePanelEvenIfItWasOpenedByName) {
  LogIn();
  // Opening by name gives the manager a string and no PanelType. The report must still find the id
  // 8 for it.
  Open("Gifts");
  Blank(PanelType::Gifts).SendBiClickMessage("Buy");
  Settle();
  const std::string sent = Phone->Game.LastJsonOf("player/bipopupclick");
  for (const char* part : {R"("bi_popup_id":"8")", R"("bi_popup_name":"BlankPanel")", R"("bi_player_click":"Buy")"}) {
    EXPECT_NE(sent.find(part), std::string::npos) << sent;
  }
}

}  // namespace

// Compares the exact type, so a config derived from PanelConfig, such as HomePopupConfig, gives
// false.
class BottomMenuForPlainConfig : public ShowBottomMenuCondition {
  bool GetCondition(const PanelConfig& config) const override { return typeid(config) == typeid(PanelConfig); }
};

TEST_F(PanelsManagerTest, AConditionCanOnlyHideTheBottomMenu) {
  LogIn();
  for (PanelType type : {PanelType::Main, PanelType::Battle})
    Blank(type).Host().AddComponent<BottomMenuForPlainConfig>();
  // The condition is true for this plain config, yet the battle does not show the bottom menu, so
  // it must stay hidden. The home screen normally shows it, and there the false condition for
  // HomePopupConfig takes it away.
  Open(PanelType::Battle);
  EXPECT_EQ(DrawOrder(), "Battle");
  Open(PanelType::Main, std::make_shared<HomePopupConfig>());
  EXPECT_EQ(DrawOrder(), "Main topMenu");
}

}  // namespace Zemlo
