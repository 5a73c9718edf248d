/*
 * Tests how the home screen and its views react to pushed data and to the passing of time. The
 * tests log in, push JSON, mostly let frames or seconds pass, and then compare what is shown,
 * which requests were sent or what was saved. LineViewTest reuses one view and changes its battle
 * id, so its cases also show that nothing remains of the battle before.
 */
#include "engine/controls/Button.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/home/battles/BattleCollectable.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/settings/StaticGameSettingsExtensions.h"
#include "tests/game/home/HomeFixture.h"

namespace Zemlo {
namespace {

// Counts how often it is set up.
class CountingView : public BattleCollectable {
 public:
  void Setup(const BattlePtr&, bool) override { ++Setups; }
  // Calls the change handler directly, so the test decides when a refresh is requested.
  void Follow(BattleIdProperty& id) { OnPropertyChanged(&id); }
  int Setups = 0;
};
TYPE(CountingView, BattleCollectable) {}

using HomeScreenTest = HomeTest;

TEST_F(HomeScreenTest, ABurstOfUpdatesRefreshesAViewOnce) {
  LogIn();
  PushBattle(501, 0, 20);
  SceneObject& object = SceneObject::Create("view", &Panels().Host());
  auto& view = object.AddComponent<CountingView>();
  auto& id = object.AddComponent<BattleIdProperty>();
  id.SetValue(3);
  view.Follow(id);
  id.SetValue(501);
  view.Follow(id);
  // Forgets the setups made so far, so that only those of the next frame count.
  view.Setups = 0;
  Frame();
  EXPECT_EQ(view.Setups, 1) << "two ids in one frame";

  view.Setups = 0;
  // Five events before one frame must end in a single setup; the second frame shows that no
  // further one is left over.
  for (int update = 0; update < 5; ++update) Services::Core()->EventsHub->RiseAs(Live().BattleLog);
  Frame();
  Frame();
  EXPECT_EQ(view.Setups, 1);

  StopServer();  // from here on, nothing changes the battle log
  view.Setups = 0;
  // The battle lasts 20 seconds, so 23 seconds lead past its end, and the one setup must come from
  // the clock alone.
  Pass(23);
  EXPECT_EQ(view.Setups, 1) << "at the end of the battle";
}

TEST_F(HomeScreenTest, AsksForTheBattlesThatItLacks) {
  LogIn();
  PushBattle(501, 0, 600);
  // The log already holds 501, so of the guild's three battles only 502 and 503 have to be
  // requested, which gives the 2 below.
  Push(Filled(R"({"guilds":{"$":{"battles":[501,502,503]}}})", {Live().Player->GuildId.Value()}));
  Phone->Game.Requests.clear();
  SceneObject& screen = Panels().FindCurrentPanel(PanelType::Main)->Host();
  // Switching the screen off and on makes it look for missing battles again, now that the list of
  // requests is empty.
  screen.SetActive(false);
  screen.SetActive(true);
  Settle();
  EXPECT_EQ(CountRequests("battle/getbattle"), 2);
  EXPECT_NE(Phone->Game.LastJsonOf("battle/getbattle").find("lite"), std::string::npos);
}

TEST_F(HomeScreenTest, AsksForTheBattlesWhenTheFirstOneEnds) {
  LogIn();
  Logic->BattleIds = {501, 502};
  PushBattle(502, 0, 900);
  PushBattle(501, 0, 60);
  Frame();
  Phone->Game.Requests.clear();
  // Battle 501 lasts 60 seconds: after 57 it still runs and nothing may be asked, after 62 it is
  // over while 502 goes on.
  Pass(57);
  EXPECT_EQ(CountRequests("battle/getbattlesinfo"), 0);
  Pass(5);
  EXPECT_EQ(CountRequests("battle/getbattlesinfo"), 1);
}

TEST_F(HomeScreenTest, OnlyANewSeasonResetsTheSeasonsNotes) {
  LogIn();
  LocalDataManager& notes = *GameServices::LocalData();
  const std::int32_t season = Live().Season->No.Value();
  EXPECT_EQ(notes.SavedSeasonNo->Get(), season);
  // The note shows whether a push clears it: the same season number must keep it, and the next
  // number must set it back to false.
  notes.SeenSeasonPlayerRankingRewards->Set(true);
  Push(Filled(R"({"season":{"no":$}})", {season}));
  EXPECT_TRUE(notes.SeenSeasonPlayerRankingRewards->Get());
  Push(Filled(R"({"season":{"no":$}})", {season + 1}));
  EXPECT_FALSE(notes.SeenSeasonPlayerRankingRewards->Get());
  EXPECT_EQ(notes.SavedSeasonNo->Get(), season + 1);
}

TEST_F(HomeScreenTest, OnlyTheBattleThatEndsFirstIsLargeAndGlows) {
  LogIn();
  Logic->BattleIds = {501, 502};
  PushBattle(501, 0, 600);
  PushBattle(502, 0, 900);
  // Battle 501 ends 300 seconds before 502, so it takes the first slot with the large look.
  Pass(1);
  EXPECT_TRUE(IsShown("BattleSlot[0]/main"));
  EXPECT_TRUE(IsShown("BattleSlot[0]/BattleGlow"));
  EXPECT_TRUE(IsShown("BattleSlot[1]/further"));
  EXPECT_FALSE(IsShown("BattleSlot[1]/main"));
}

TEST_F(HomeScreenTest, TheSlotFollowsTheBattleByTheClock) {
  LogIn();
  Logic->BattleIds = {501};
  PushBattle(501, 30, 90);
  // The battle begins in 30 seconds: after 2 it is upcoming, after 32 it is a fight, with no push
  // in between.
  Pass(2);
  EXPECT_TRUE(IsShown("BattleSlot/upcoming"));
  EXPECT_FALSE(IsShown("BattleSlot/fight"));
  Pass(30);
  EXPECT_TRUE(IsShown("BattleSlot/fight"));
}

TEST_F(HomeScreenTest, ShowsThePinnedMessageAsItWasWritten) {
  LogIn();
  GameServices::StaticData()->GameSettings->AddExtension(std::make_shared<StaticGameSettingsExtensions>());
  // The text in double braces has the form of a translation key, yet it must come out unchanged.
  Push(R"({"chat_pinned":{"_1":{"pin":5,"msg":"Read {{T_SPECIAL_GIFT}} now"}}})");
  EXPECT_TRUE(IsShown("pinned/bubble"));
  EXPECT_EQ(TextAt("pinned/text"), "Read {{T_SPECIAL_GIFT}} now");
}

TEST_F(HomeScreenTest, ARewardWarnsInItsLastDay) {
  struct Case {
    std::int64_t EndsIn;  // 0: never
    bool IsWarning;
    bool HasTimer;
  };
  LogIn();
  SceneObject& view = CreateView("RewardView");
  std::int64_t id = 900;
  // A day has 86400 seconds, so 80000 left gives a warning and three days give only the timer.
  for (const auto& [endsIn, isWarning, hasTimer] :
       {Case{0, false, false}, Case{3 * 86400, false, true}, Case{80000, true, true}}) {
    // Zero is passed on as it is and not added to the current time, because it stands for a gift
    // without an end.
    const std::int64_t end = endsIn == 0 ? 0 : Now() + endsIn;
    Push(Filled(R"({"gifts":{"$":{"ts":$,"expts":$,"layout":"Battle","type":"Xp","cnt":5,"g1":1,"g2":2}}})",
                {++id, Now(), end}));
    view.GetComponent<GiftIdProperty>()->SetValue(id);
    EXPECT_EQ(IsShown("RewardView/timer/pill"), hasTimer) << endsIn;
    EXPECT_EQ(TextAt("RewardView/warning"), isWarning ? "1" : "0") << endsIn;
  }
}

class LineViewTest : public HomeTest {
 protected:
  // Creates the view on the first call and points the same one at another battle later. Line index
  // 0 matches the key "0" under which PushScores stores the fighters.
  void Show(std::int64_t battle, std::int64_t delayedScore) {
    if (!View) View = &CreateView("LineView");
    View->GetComponent<BattleIdProperty>()->SetValue(battle);
    View->GetComponent<BattleLineIndexProperty>()->SetValue(0);
    View->GetComponent<BattleLineDelayedScoreProperty>()->SetValue(delayedScore);
    Frame();
  }
  // Pushes nothing but the fighters, so PushBattle must come first to give the battle its times.
  void PushScores(std::int64_t battle, int mine, int theirs) {
    Push(Filled(R"({"battle_log":{"$":{"fighters":{"0":[{"id":$,"sc":$,"tm":1,"ow":1},{"id":5,"sc":$,"tm":2}]}}}})",
                {battle, MyId(), mine, theirs}));
  }

  Ref<SceneObject> View;
};

TEST_F(LineViewTest, TheResultFollowsTheScoresOnceTheLineHasEnded) {
  struct Case {
    int Mine, Theirs;
    std::int64_t Delayed;
    std::string Advantage;
  };
  LogIn();
  std::int64_t battle = 600;
  // A delayed score of 3 outweighs the lead of 10 to 8, so that case gives the same "3" as the
  // deficit of 0 to 4.
  for (const auto& [mine, theirs, delayed, advantage] :
       {Case{10, 8, 0, "1"}, Case{8, 8, 0, "2"}, Case{10, 8, 3, "3"}, Case{0, 4, 0, "3"}}) {
    PushBattle(++battle, 0, 60);
    PushScores(battle, mine, theirs);
    Show(battle, delayed);
    EXPECT_EQ(TextAt("LineView/advantageState"), advantage);
    EXPECT_EQ(TextAt("LineView/resultState"), "0") << "the line is still open";
    // 62 seconds lead past the 60 of the battle; only then may the result take over the value of
    // the advantage.
    Pass(62);
    EXPECT_EQ(TextAt("LineView/resultState"), advantage);
  }
}

TEST_F(LineViewTest, AnEnterButtonIsSelectedFirstUnlessTheLineIsToBePlayed) {
  UseBlankPanel(PanelType::Battle, {"_isFullScreen"});
  LogIn();
  PushBattle(601, 0, 600);
  Show(601, 0);
  EXPECT_EQ(TextAt("LineView/enterState"), "0");
  // The first press only selects the button: the state becomes 1 and the battle panel stays
  // closed.
  View->Find("button")->GetComponent<Button>()->Press();
  Frame();
  EXPECT_EQ(TextAt("LineView/enterState"), "1");
  EXPECT_FALSE(PanelsManager::IsPanelShowed(PanelType::Battle));

  PushBattle(602, 0, 600);
  // This is the line index that Show sets, so the view of 602 is selected without a press.
  Logic->LineToPlay = 0;
  Show(602, 0);
  View->SetActive(false);
  View->SetActive(true);
  EXPECT_EQ(TextAt("LineView/enterState"), "1") << "the line to play";

  // LineToPlay is still 0 here, so only the start in 60 seconds can keep the state at 0.
  PushBattle(603, 60, 600);
  Show(603, 0);
  EXPECT_EQ(TextAt("LineView/enterState"), "0") << "the battle has not begun";
}

}  // namespace
}  // namespace Zemlo
