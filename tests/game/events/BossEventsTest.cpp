/*
 * Tests boss battles from the rules up to the screen. Server messages fill the model, the boss
 * module answers questions about state, ranking and rewards, and panels made from templates are
 * driven frame by frame and inspected through what they show. The fixture replaces the general
 * battle logic with one that forwards to the boss module, and does so before the first battle is
 * received. Time stands still unless a test sets the clock or runs frames.
 */
#include "engine/animation/Animator.h"
#include "engine/app/Application.h"
#include "engine/controls/Button.h"
#include "engine/driver/OnScreen.h"
#include "engine/frame/FrameLoop.h"
#include "engine/template/Templates.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Theme.h"
#include "game/events/boss/logic/BossEventActions.h"
#include "game/events/boss/logic/BossEventBattleLogicModule.h"
#include "game/events/boss/model/BossEventDataProvider.h"
#include "game/events/boss/panels/BossEventWidgets.h"
#include "game/events/boss/scene/BossEventLocation.h"
#include "game/shell/contracts/configs/CritAttackConfig.h"
#include "game/shell/panels/GamePanel.h"
#include "tests/game/battle/BattleLogicFixture.h"

namespace Zemlo {
namespace {

// Hands every battle to the module of boss battles.
class BossOnlyBattleLogic : public NeutralBattleLogic {
 public:
  explicit BossOnlyBattleLogic(BossEventBattleLogicModule& module) : _module(module) {}

  std::unique_ptr<BattleActionsBase> GetBattleAction(Battle& battle) override {
    return _module.GetBattleAction(battle);
  }
  std::int32_t GetBattleState(const BattlePtr& battle) override { return _module.GetBattleState(battle); }

 private:
  // Not owned: the module is a component in the scene and has to outlive this service.
  BossEventBattleLogicModule& _module;
};

// Boss battle 11 begins at 1000 and ends at 10000. The player is 2.
class BossEventsTest : public BattleLogicTest {
 protected:
  BossEventsTest() {
    Module = &SceneObject::Create("Bosses").AddComponent<BossEventBattleLogicModule>();
    // The neutral logic from the base fixture has to go first, so that the battle received below
    // is handled by the boss module.
    Core->RemoveService<IBattleLogic>();
    Core->AddService<IBattleLogic>(std::make_shared<BossOnlyBattleLogic>(*Module));
    Receive(R"({"ts":2000,"player":{"id":2,"name":"Ola","guild":9},
                "battle_log":{"11":{"typ":"rushevent","eid":1,"livets":1000,"endts":10000,"fighters":{"0":[]}}}})");
    Theme::Load(Application::ContentFolder() / "theme.json");
    Screen::SetSize({1080, 1920});
    Canvas = &SceneObject::Create("Canvas");
    // The member Canvas hides the component type of the same name, so the type needs its
    // namespace.
    Canvas->AddComponent<Engine::Canvas>();
  }

  // The scores of the places are 1000, 990, 980... The player's rivals have ids from 101.
  void Rank(int players, int myPlace) {
    std::string fighters;
    for (int place = 1; place <= players; ++place) {
      // Places behind the player are shifted by one to keep the ids without a gap. With 4 players
      // and the player second, the ids are 101, 2, 102, 103. The set of ids depends only on the
      // number of players, so ranking again with the same number just changes the scores.
      const int id = place == myPlace ? 2 : 100 + place - (place > myPlace);
      fighters +=
          Format("{0}{{\"id\":{1},\"nm\":\"P{1}\",\"tm\":1,\"sc\":{2}}}", place == 1 ? "" : ",", id, 1010 - 10 * place);
    }
    Receive(R"({"battle_log":{"11":{"fighters":{"0":[)" + fighters + "]}}}}");
  }
  void Frames(double seconds) {
    constexpr double Frame = 1.0 / 30;
    // Rounding keeps a small floating point error from costing a frame: 0.1 seconds are 3 frames.
    for (int left = static_cast<int>(std::round(seconds / Frame)); left > 0; --left) {
      Core->Tick();
      FrameLoop::Step(Frame);
    }
  }

  BossEventBattleLogicModule* Module = nullptr;
  SceneObject* Canvas = nullptr;
};

TEST_F(BossEventsTest, ABattlePassesThroughItsStates) {
  // The bounds below come in pairs around each change, which shows that a state includes its first
  // second and excludes its end. The skirmish fills the last 1800 seconds.
  const auto check = [&](std::int64_t now, BossBattleState state, bool isFinished) {
    SetTime(now);
    EXPECT_EQ(Module->GetBattleState(Fight()), static_cast<std::int32_t>(state)) << now;
    EXPECT_EQ(Fight()->Actions()->IsLineFinished(0, now), isFinished) << now;
  };
  check(999, BossBattleState::Upcoming, false);
  check(1000, BossBattleState::Ongoing, false);
  check(8199, BossBattleState::Ongoing, false);
  check(8200, BossBattleState::Skirmish, false);
  check(9999, BossBattleState::Skirmish, false);
  check(10000, BossBattleState::Finished, true);
  EXPECT_TRUE(Module->GetFinishedBossEvents(9999).empty());
  EXPECT_EQ(Module->GetFinishedBossEvents(10000), BattleLogicModule::BattleList{Fight()});
  EXPECT_EQ(Module->GetBossEventIdForChatTab(13599), 11) << "the players talk for another hour";
  // The end at 10000 plus 3600 seconds is already too late.
  EXPECT_EQ(Module->GetBossEventIdForChatTab(13600), std::nullopt);
}

TEST_F(BossEventsTest, EverybodyFightsOnOneSide) {
  Receive(R"({"battle_log":{"11":{"fighters":{"0":[{"id":5,"tm":1,"sc":70},{"id":2,"tm":2,"sc":100},
                                                   {"id":6,"tm":2,"sc":90},{"id":7,"tm":1}]}}}})");
  auto* queries = Fight()->GetActions<BossEventActions>();
  ASSERT_NE(queries, nullptr);
  // The fighters carry tm 1 and 2 but all land in the first team. Their score is 70 + 100 + 90,
  // and the one without a score adds 0.
  EXPECT_EQ(queries->GetTeams(0).Team1.size(), 4U);
  EXPECT_TRUE(queries->GetTeams(0).Team2.empty());
  EXPECT_EQ(queries->GetLineScore(0).Team1, 260);
  EXPECT_EQ(IdsOf(queries->GetLineFighters(2, 0)), "2 6 5 7");
  // The player's 100 points count as 80, which is below the 90 of fighter 6.
  EXPECT_EQ(IdsOf(queries->GetLineFighters(2, 20)), "6 2 5 7") << "20 points are still on their way";
}

TEST_F(BossEventsTest, AStreakEndsAtItsExpiry) {
  Receive(R"({"rush_event_streak":{"11":{"multiplier":5,"expts":3000},"12":{"multiplier":3}}})");
  SetTime(2999);
  ASSERT_NE(BossEventDataProvider::Streak(11), nullptr);
  EXPECT_EQ(BossEventDataProvider::Streak(11)->Multiplier.Value(), 5);
  SetTime(3000);
  EXPECT_EQ(BossEventDataProvider::Streak(11), nullptr);
  EXPECT_NE(BossEventDataProvider::Streak(12), nullptr) << "one without an end";
}

TEST_F(BossEventsTest, ASeasonsOwnRewardsComeFirst) {
  auto& rewards = Data->Get<StaticBossEventRewards>();
  rewards.ProcessLine(R"(0_3,{"reward":{"gems":10}})");
  rewards.ProcessLine(R"(12_3,{"reward":{"gems":70}})");
  // A decoy with the numbers swapped: it would be found if the key were put together in the wrong
  // order.
  rewards.ProcessLine(R"(3_12,{"reward":{"gems":1}})");
  // The key is the second argument followed by the first. When 13_3 does not exist, 0_3 is the
  // default; for 4 there is neither, so the result is null.
  EXPECT_EQ(rewards.Get(3, 12)->Key, "12_3");
  EXPECT_EQ(rewards.Get(3, 13)->Key, "0_3");
  EXPECT_EQ(rewards.Get(4, 12), nullptr);
}

TEST_F(BossEventsTest, TheRaceShowsTheNearestRivals) {
  auto& race = *Templates::Create("BossRace", Canvas).GetComponent<BossEventRankingPreview>();
  // Returns the place numbers in the four slots, with "-" for a slot that is not on screen. The
  // window starts one place ahead of the player and is pushed back inside the ranking at both
  // ends: place 5 gives 4 to 7, while place 9 would give 8 to 11 and becomes 7 to 10.
  const auto places = [&](int players, int myPlace) {
    Rank(players, myPlace);
    race.Refresh(Fight(), 0, true);
    Frames(0.1);
    std::string shown;
    for (const char* slot : {"first", "second", "third", "fourth"}) {
      const auto number = OnScreen::Find(std::string(slot) + "/place/number");
      shown += (number.empty() ? "-" : *OnScreen::TextOf(*number.front())) + " ";
    }
    return shown;
  };
  EXPECT_EQ(places(10, 1), "1 2 3 4 ");
  EXPECT_EQ(places(10, 2), "1 2 3 4 ");
  EXPECT_EQ(places(10, 5), "4 5 6 7 ");
  EXPECT_EQ(places(10, 9), "7 8 9 10 ");
  EXPECT_EQ(places(10, 10), "7 8 9 10 ");
}

TEST_F(BossEventsTest, RivalsWithAlmostEqualScoresStandSideBySide) {
  auto& race = *Templates::Create("BossRace", Canvas).GetComponent<BossEventRankingPreview>();
  const auto check = [&] {
    race.Refresh(Fight(), 0, true);
    Frames(0.1);
    std::vector<float> places;
    // Listed from the back of the race to the front, so the positions must rise, by at least 100
    // from one slot to the next.
    for (const char* slot : {"fourth", "third", "second", "first"}) {
      places.push_back(OnScreen::Get(slot).Rect().WorldPosition().X);
    }
    for (std::size_t at = 1; at < places.size(); ++at) EXPECT_GE(places[at] - places[at - 1], 100) << at;
  };
  Receive(R"({"battle_log":{"11":{"fighters":{"0":[{"id":5,"tm":1,"sc":9000},{"id":6,"tm":1,"sc":8999},
                                                   {"id":7,"tm":1,"sc":8998},{"id":2,"tm":1,"sc":1}]}}}})");
  check();
  // Only two scores change, leaving 9000, 3, 2 and 1. The crowd is now at the rear instead of the
  // front, so spreading has to work from both ends.
  Receive(R"({"battle_log":{"11":{"fighters":{"0":[{"id":6,"sc":3},{"id":7,"sc":2}]}}}})");
  check();
}

TEST_F(BossEventsTest, TheBossIsHitByPlayersWhoScore) {
  auto& scene = *Templates::Create("BossScene", Canvas).GetComponent<BossEventLocation>();
  scene.Setup(11, 0);
  Frames(0.5);
  const auto isHit = [&] { return OnScreen::Get("boss/usual").GetComponent<Animator>()->IsPlaying("hit"); };
  // Raises the event and watches up to 60 frames, two seconds, one at a time, because a short
  // animation could start and end unseen within a longer step.
  const auto show = [&](std::int64_t gain, bool isInitial) {
    auto heroes = std::make_shared<BattleHeroesEventData>();
    heroes->BattleId = 11;
    heroes->Team1 = {{.Id = 5, .BattleId = 11, .CurrentScore = 100, .PreviousScore = 100 - gain, .Name = "Ida"}};
    heroes->InitialSetup = isInitial;
    Core->EventsHub->Rise(std::move(heroes));
    for (int frame = 0; frame < 60; ++frame) {
      Frames(1.0 / 30);
      if (isHit()) return true;
    }
    return false;
  };
  EXPECT_FALSE(show(50, true)) << "these points are old";
  EXPECT_FALSE(show(0, false));
  // Comes last, so that its running animation cannot be mistaken for a hit in the checks that
  // expect none.
  EXPECT_TRUE(show(50, false));
}

TEST_F(BossEventsTest, TheCameraTurnsToThePlayersPlace) {
  auto& scene = *Templates::Create("BossScene", Canvas).GetComponent<BossEventLocation>();
  auto& battle = Canvas->AddComponent<BattleIdProperty>();
  auto& line = Canvas->AddComponent<BattleLineIndexProperty>();
  auto& delayed = Canvas->AddComponent<BattleLineDelayedScoreProperty>();
  // The component that listens to the properties is found by its handler's name, so the test does
  // not depend on its type.
  const auto relay = std::ranges::find_if(scene.Host().Components(), [](const auto& component) {
    return Type::Of(typeid(*component)).FindHandler("OnPropertyChanged") != nullptr;
  });
  // Wired before any value is set; otherwise the scene would miss the first changes.
  for (auto* changed : {&battle.Changed(), &line.Changed(), &delayed.Changed()}) {
    changed->Wire(**relay, "OnPropertyChanged");
  }
  Rank(9, 3);
  battle.SetValue(11);
  line.SetValue(0);
  scene.Setup(11, 0);
  Frames(0.5);
  const auto camera = [&] { return scene.Host().Find("camera/view")->Rect().AnchoredPosition().X; };
  const auto ofPlace = [&](int place) {
    // Objects count places from 0, so place 3 is "place2". The view moves against the place it
    // shows, hence the minus.
    return -OnScreen::Get(Format("places/place{0}", place - 1)).Rect().AnchoredPosition().X;
  };
  EXPECT_EQ(camera(), ofPlace(3));

  // 980 - 15 = 965 falls below the 970 of the fourth place but stays above 960.
  delayed.SetValue(15);  // not shown yet, so another player is still ahead
  Frames(1);
  // One second in, the camera is still on its way between the two places; it arrives within the
  // next 1.5 seconds.
  EXPECT_NE(camera(), ofPlace(3));
  EXPECT_NE(camera(), ofPlace(4));
  Frames(1.5);
  EXPECT_EQ(camera(), ofPlace(4));

  // 980 - 1000 puts the player last of the nine.
  delayed.SetValue(1000);
  Frames(2.5);
  EXPECT_EQ(camera(), ofPlace(4)) << "the last place is not in the arena";
}

TEST_F(BossEventsTest, ABlockedHitMissesTheTreasure) {
  // The blocked case is repeated, which gives a treasure that only sometimes lands under the
  // pressed target more chances to show up.
  for (const bool isBlocked : {false, true, true, true, true}) {
    // The panel is created under an inactive canvas, so it becomes active only after its config
    // and close action are set.
    Canvas->SetActive(false);
    auto& panel = *Templates::Create("BossEventCritAttack", Canvas).GetComponent<GamePanel>();
    auto result = std::make_shared<CritResult>();
    result->Blocked = isBlocked;
    result->Score = 40;
    int closed = 0;
    panel.Setup(std::make_shared<CritAttackConfig>(result, false, 7, 11, 0, [&](std::int64_t) { ++closed; }), 0);
    panel.SetCloseAction([&panel](const auto&) { panel.Host().SetActive(false); });
    Canvas->SetActive(true);
    Frames(0.2);
    OnScreen::Get("middleTarget").GetComponent<Button>()->Clicked.Invoke();
    Frames(1);
    const auto isShown = [](std::string_view treasure) {
      return !OnScreen::Find(std::string(treasure) + "/treasure").empty();
    };
    EXPECT_EQ(isShown("treasure1"), !isBlocked);
    // Each bool counts as 0 or 1, so exactly one treasure is visible. After a blocked hit it is
    // therefore under one of the two targets that were not pressed.
    EXPECT_EQ(isShown("treasure0") + isShown("treasure1") + isShown("treasure2"), 1);
    Frames(1);
    OnScreen::Get("collect").GetComponent<Button>()->Clicked.Invoke();
    Frames(0.5);
    EXPECT_EQ(closed, 1);
    // The close action merely hides the panel. It is destroyed here, with a few frames to finish,
    // before the counter its callback refers to goes out of scope and the next round looks up the
    // same names.
    ResourceManager::Destroy(panel.Host());
    Frames(0.1);
  }
}

}  // namespace
}  // namespace Zemlo
