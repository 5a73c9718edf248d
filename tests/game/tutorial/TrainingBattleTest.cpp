/*
 * Plays single training battles on a real shell with a simulated server, from the tap on the roll
 * button to the points on the board. Train prepares the static battle data first and then opens
 * the panel that shows it. A roll passes through two stages: the server's answer raises
 * PlayButtonStepNo and sets DelayedScore, and once the dice have shown the result, StepNo and
 * CurrentScore follow. Many of the tests interrupt a roll between these stages, by leaving,
 * covering or destroying the panel or by a tutorial step, and check that points are neither lost
 * nor counted too early.
 */
#include "engine/controls/Pointer.h"
#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "framework/core/FindService.h"
#include "framework/ui/progress/InertProgressBar.h"
#include "game/battle/roll/dice/DiceController.h"
#include "game/battle/scene/location/BattleLocationBase.h"
#include "game/flow/GameServices.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/contracts/TutorialPanelType.h"
#include "game/shell/contracts/VuderiPanelType.h"
#include "game/shell/contracts/configs/ShopPanelConfig.h"
#include "game/tutorial/runner/TutorialManager.h"
#include "game/tutorial/training/ITrainingCrits.h"
#include "game/tutorial/training/Trainings.h"
#include "game/tutorial/training/panel/TrainingPanelConfig.h"
#include "game/tutorial/training/panel/TrainingPlayButton.h"
#include "game/tutorial/training/panel/TutorialTrainingInfoService.h"
#include "game/tutorial/training/rewards/TrainingBattleSummaryPanelConfig.h"
#include "server/game/World.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// A tutorial that stays in one step.
struct WaitingTutorial : Tutorial {
  WaitingTutorial() {
    // Runs when the step starts and keeps the runner from moving on, so that the tutorial stays
    // active for as long as a test needs it.
    Step->OnStart = [] { FindService<TutorialManager>()->SetShouldWait(true); };
  }
  std::int32_t Version() const override { return 3; }
  std::int32_t InitStep() const override { return 1; }
  std::string Type() const override { return "Initial_WV"; }
  bool IsCompleted() const override { return false; }
  const StepList& Steps() const override { return List; }

  const std::shared_ptr<TutorialStep> Step = std::make_shared<TutorialStep>();
  // Members are initialised in the order of their declaration, so Step has to stand above List.
  // The same step is entered twice because InitStep returns 1, which needs a second entry.
  const StepList List{Step, Step};
};

class TrainingBattleTest : public ShellTest {
 protected:
  // The shop is replaced by an empty panel, since these tests ask no more than whether it opens.
  TrainingBattleTest() { UseBlankPanel(PanelType::Shop); }
  ~TrainingBattleTest() override { Trainings::Initialize(nullptr); }
  void OnSceneCreated(SceneObject& canvas) override { Templates::Create("Tutorial", &canvas); }

  // Opens a training battle before a roll.
  void Train(std::int32_t number, std::int32_t roll) {
    // Logs in just when needed, so a test can log in and push data of its own before the battle is
    // prepared.
    if (!Phone || !IsLoggedIn()) LogIn();
    // The battle data has to exist before the panel opens. Initializing again also drops the
    // progress of an earlier call, so a test can train several times.
    Trainings::Initialize(std::make_shared<TrainingsDataInitializer>(number, roll));
    Open(TutorialPanelType::TrainingPanel, std::make_shared<TrainingPanelConfig>(-number));
    Play(0.5);
  }
  void OpenHome() {
    Open(VuderiPanelType::HomePanelTraining);
    Play(0.5);
    Press("HomePanelTraining/continue");
    Play(1.5);
  }
  void Play(double seconds) {
    constexpr double Step = 1.0 / 15;
    for (; seconds > 0; seconds -= Step) Skip(Step);
  }
  // Looked up on each use, because the panel and its button are created anew whenever the training
  // is opened.
  static TrainingPlayButton& Button() {
    return *OnScreen::Get("TrainingPanel/roll").GetComponent<TrainingPlayButton>();
  }
  void Hold() { Button().OnPointerDown(_finger); }
  void Release() { Button().OnPointerUp(_finger); }
  // Settling lets the server's answer arrive but not the dice finish, so right after a tap the
  // points are still delayed.
  void Tap() {
    Hold();
    Release();
    Settle();
  }
  static TutorialManager& Tutorials() { return *Ref(FindService<TutorialManager>()); }
  static bool IsInputBlocked() { return IsShown("Tutorial/rolling"); }
  template <class TEvent>
  void Raise(TEvent event) {
    Services::Core()->EventsHub->Rise(std::make_shared<TEvent>(std::move(event)));
    Frame();
  }

 private:
  Pointer _finger;
};

TEST_F(TrainingBattleTest, PointsCountWhenTheDiceHaveShownThem) {
  Train(1, 3);
  TrainingData& battle = *Trainings::Get(-1);
  Tap();
  EXPECT_EQ(battle.PlayButtonStepNo, 4);
  EXPECT_EQ(battle.StepNo, 3);
  EXPECT_EQ(battle.DelayedScore, 30);
  EXPECT_EQ(battle.CurrentScore(), 0);
  EXPECT_EQ(TextAt("board/score"), "0");
  Play(5);
  EXPECT_EQ(battle.StepNo, 4);
  EXPECT_EQ(battle.DelayedScore, 0);
  EXPECT_EQ(battle.CurrentScore(), 30);
  EXPECT_EQ(battle.DisplayedScore, 30);
  EXPECT_EQ(TextAt("board/score"), "30");
  // The bar shows the share of the goal: 30 points of 200 give 0.15.
  EXPECT_FLOAT_EQ(OnScreen::Get("board/bar").GetComponent<InertProgressBar>()->DisplayedValue().value(), 0.15f);
  EXPECT_EQ(TextAt("TrainingPanel/me/place"), "8") << "ahead of 5 and 26 points";
  // The button accepts the next roll as soon as the last one is finished, which moves it from 4 to
  // 5.
  Tap();
  EXPECT_EQ(battle.PlayButtonStepNo, 5);
}

TEST_F(TrainingBattleTest, LeavingInMidRollKeepsThePoints) {
  Train(1, 3);
  Tap();
  // Leaving settles the delayed points at once instead of waiting for dice that nobody sees any
  // more.
  PressBack();
  EXPECT_EQ(Trainings::Get(-1)->CurrentScore(), 30);
  Open(TutorialPanelType::TrainingPanel, std::make_shared<TrainingPanelConfig>(-1));
  Play(0.5);
  EXPECT_EQ(TextAt("board/score"), "30");
  EXPECT_EQ(Trainings::StepNo(-1), 4);
}

TEST_F(TrainingBattleTest, ARollCountsWhileAnotherScreenCoversIt) {
  Train(1, 3);
  Server->Faults.DelayFrames(std::chrono::seconds(2));  // the answer arrives after the next line
  // Pressed without settling, unlike Tap, so that the request is still on its way when the other
  // screen opens.
  Hold();
  Release();
  EXPECT_EQ(Trainings::Get(-1)->CurrentScore(), 0);
  Open(VuderiPanelType::HomePanelTraining);
  Settle();
  ASSERT_TRUE(FramesUntil([] { return Trainings::PlayButtonStepNo(-1) == 4; }));
  // A visible roll gets five seconds in the other tests. Here 0.2 are enough, because a covered
  // roll counts without playing its dice.
  Play(0.2);
  EXPECT_EQ(Trainings::Get(-1)->CurrentScore(), 30);
  PressBack();
  Play(0.5);
  EXPECT_EQ(TextAt("board/score"), "30");
  EXPECT_EQ(Trainings::StepNo(-1), 4);
}

// The energy is updated while the roll's answer is being applied, so the listener destroys the
// panel in the middle of it. The button number stays at 3 and the same roll can be made again.
TEST_F(TrainingBattleTest, ARollIsRepeatedIfTheScreenGoesWithItsAnswer) {
  struct Leaver : Tracked {
    void Leave() { OnScreen::Get("TrainingPanel").Destroy(); }
  };
  Train(1, 3);
  auto leaver = std::make_unique<Leaver>();
  Live().Player->Energy.AfterUpdateEvent().Subscribe(leaver.get(), &Leaver::Leave);
  Tap();
  // The listener has to go before the energy changes again, when it would look for a panel that no
  // longer exists.
  leaver.reset();
  ASSERT_FALSE(IsShown("TrainingPanel"));
  EXPECT_EQ(Trainings::PlayButtonStepNo(-1), 3);
  EXPECT_EQ(Trainings::Get(-1)->CurrentScore(), 0);
}

TEST_F(TrainingBattleTest, NobodyRollsAfterTheGoal) {
  LogIn();
  // The saved damage is pushed before Train, because the battle takes its starting score from it
  // when it is initialized.
  Push(R"({"tutorial": {"tut_dmg": 120}})");
  Train(1, 10);
  EXPECT_EQ(TextAt("board/score"), "120");
  Tap();
  EXPECT_EQ(CountRequests("battle/tutorial"), 1);
  EXPECT_TRUE(Trainings::AchievedGoal(-1)) << "before the result is shown";
  Play(5);
  EXPECT_EQ(TextAt("TrainingPanel/me/place"), "1");
  // The request count stays at 1: with the goal reached, this tap sends nothing to the server.
  Tap();
  EXPECT_EQ(CountRequests("battle/tutorial"), 1);
}

TEST_F(TrainingBattleTest, TheServerCanLimitTheRolls) {
  LogIn();
  ASSERT_TRUE(Tutorials().StartTutorial(std::make_shared<WaitingTutorial>()));
  // The request counts add up over the rounds. Roll 5 is refused with a limit of 4, allowed with
  // 5, and allowed again with 0, which means no limit, so the total ends at 2.
  for (const auto& [limit, requests] : std::vector<std::pair<int, int>>{{4, 0}, {5, 1}, {0, 2}}) {
    Push(R"({"max_steps": )" + std::to_string(limit) + "}");
    Train(1, 5);
    Tap();
    EXPECT_EQ(CountRequests("battle/tutorial"), requests) << limit;
    PressBack();
  }
}

TEST_F(TrainingBattleTest, WithoutEnergyTheShopOpens) {
  LogIn();
  // The energy is taken away on the server and then fetched, so that client and server agree
  // before the tap.
  Server->WithWorld([&, id = MyId()](Server::World& world) { world.Players[id].Energy = 0; });
  Phone->Game.UpdatePlayerData();
  ASSERT_TRUE(FramesUntil([&] { return Live().Player->Energy.Value() == 0; }));
  Train(1, 2);
  Tap();
  EXPECT_EQ(CountRequests("battle/tutorial"), 0);
  EXPECT_EQ(Stack(), "Main TrainingPanel Shop");
}

TEST_F(TrainingBattleTest, ACriticalHitStrikesWhoeverIsJustAhead) {
  Train(2, 4);
  Tap();
  const TrainingData& battle = *Trainings::Get(-2);
  // The new points are still delayed, so the ranking is the one from before the hit. The player is
  // last of ten, and index 8 is the ninth place, just ahead.
  const BattleData::Fighter ahead = battle.GetCurrentRanking()[8];
  EXPECT_EQ(Live().BattleMove->CritResult->OpponentId, ahead.Id);
  EXPECT_EQ(Live().PlayersInfo->GetPlayer(ahead.Id)->Name(), ahead.Name);
  EXPECT_EQ(battle.DelayedScore, 75);
}

TEST_F(TrainingBattleTest, AStepHoldsTheDiceUntilItHasExplainedTheResult) {
  // The dice go on for either of two reasons: the step allows it, or the tutorial is stopped.
  // Without the second, a stopped tutorial would leave the roll hanging.
  for (const bool isTutorialStopped : {false, true}) {
    Train(1, 3);
    bool isExplained = false, mayGoOn = false;
    // Raised before the tap, so that the pause is already known when the dice come to their
    // result. The callbacks refer to the locals of this round, which therefore have to outlive the
    // roll.
    Raise(SetupDicesRollPauseActionEvent([&] { isExplained = true; }, [&] { return mayGoOn; }));
    Tap();
    Play(5);
    EXPECT_TRUE(isExplained);
    // Five seconds would otherwise be enough to count the points, as the first test shows.
    EXPECT_EQ(Trainings::Get(-1)->DelayedScore, 30) << "the result waits";
    if (isTutorialStopped) {
      Raise(TutorialStoppedEventData());
    } else {
      mayGoOn = true;
    }
    Play(3);
    EXPECT_EQ(Trainings::Get(-1)->CurrentScore(), 30) << isTutorialStopped;
    PressBack();
  }
}

TEST_F(TrainingBattleTest, ARefusedRollGivesTheScreenBack) {
  LogIn();
  const auto tutorial = std::make_shared<WaitingTutorial>();
  // Set before the tutorial starts, so the running step blocks the input from the moment a roll
  // begins.
  tutorial->Step->BlockInputOnStartRolling = true;
  ASSERT_TRUE(Tutorials().StartTutorial(tutorial));
  Train(1, 3);
  // The refusal is logged as an error, so it has to be announced beforehand or the fixture would
  // fail the test.
  ExpectError("game error: No");
  Server->Faults.AnswerWith("battle/tutorial", {{"error", "No"}});
  Hold();
  EXPECT_TRUE(IsInputBlocked());
  Settle();
  EXPECT_FALSE(IsInputBlocked());
  EXPECT_EQ(Trainings::PlayButtonStepNo(-1), 3);
  Server->Faults.Clear();
  // The roll number is still 3 after the refusal, so this tap repeats that roll and brings it to
  // 4.
  Tap();
  EXPECT_EQ(Trainings::PlayButtonStepNo(-1), 4);
  EXPECT_FALSE(IsInputBlocked());
}

TEST_F(TrainingBattleTest, OnlyTheScorerAttacks) {
  Train(1, 3);
  auto& scene = *OnScreen::Get("TrainingPanel/scene").GetComponent<BattleLocationBase>();
  const auto isAttacking = [&](std::int64_t id) {
    return scene.GetFighter(id, false)->Host().GetComponent<BattleHeroAnimator>()->IsAttacking();
  };
  const auto attack = [&](std::int64_t battleId, bool initialSetup) {
    auto heroes = BattleHeroesEventData();
    heroes.BattleId = battleId;
    // The team is copied after the score has changed, so the event carries the difference that
    // makes a fighter attack.
    heroes.Team1 = Trainings::Get(-1)->Team1;
    heroes.InitialSetup = initialSetup;
    Raise(heroes);
    return isAttacking(MyId());
  };
  Trainings::Get(-1)->ChangeScore(MyId(), 30);
  // The checks that expect no attack come first, because an attack once begun could still be
  // running in the next check.
  EXPECT_FALSE(attack(-1, true));
  EXPECT_FALSE(attack(-2, false)) << "another battle";
  // The skip is used up by the next matching event: the first one after it shows no attack and the
  // second does.
  Raise(SkipHeroAttackEventData(MyId()));
  EXPECT_FALSE(attack(-1, false)) << "already shown";
  EXPECT_TRUE(attack(-1, false));
  EXPECT_FALSE(isAttacking(-100));
}

TEST_F(TrainingBattleTest, ATrainingOpensWithTheLevel) {
  LogIn();
  Trainings::Initialize(std::make_shared<TrainingsDataInitializer>(0, 1));
  OpenHome();
  EXPECT_TRUE(IsShown("training2/lock"));
  // Training 2 opens at level 2. The locks change while the panel is open, without it being opened
  // again.
  Push(R"({"player": {"lvl": 2}})");
  EXPECT_FALSE(IsShown("training2/lock"));
  EXPECT_TRUE(IsShown("training3/lock"));
  Press("training2");
  WaitForPanel(TutorialPanelType::TrainingPanel);
  EXPECT_EQ(TextAt("board/goal"), Format(Translated("T_TRAINING_GOAL"), 350));
}

TEST_F(TrainingBattleTest, TheRewardWaitsUntilItIsClaimed) {
  LogIn();
  Push(R"({"gifts": {"77": {"layout": "TrainingFinished", "type": "Energy", "cnt": 20, "ts": 1}}})");
  OpenHome();
  Press("HomePanelTraining/reward");
  WaitForPanel(TutorialPanelType::TrainingBattleSummaryPanel);
  // Just the kind of reward the gift contains is shown, here energy and no experience.
  EXPECT_TRUE(IsShown("TrainingBattleSummaryPanel/energy"));
  EXPECT_FALSE(IsShown("TrainingBattleSummaryPanel/xp"));
  Press("TrainingBattleSummaryPanel/collect");
  Settle();
  EXPECT_TRUE(IsShown("TrainingBattleSummaryPanel/collect")) << "the server knows no such gift, so it stays";
  EXPECT_EQ(CountRequests("player/collectgift"), 1);
}

TEST_F(TrainingBattleTest, TheScriptDecidesWhoHasTheBall) {
  struct Scripted : WaitingTutorial, ITrainingCrits {
    std::int32_t GetCritViewNo(std::int64_t battleNo, std::int32_t rollNo, const Halvik::PanelType&) const override {
      // Joins both arguments in one number, so a swapped or lost one would show: battle 2 and roll
      // 7 give 207.
      return static_cast<std::int32_t>(battleNo * 100 + rollNo);
    }
    bool HasPlayerBall(std::int64_t battleNo, std::int32_t rollNo) const override {
      return battleNo == 2 && rollNo > 4;
    }
  };
  Train(2, 4);
  // With no tutorial running, nobody is said to have the ball and neither sign appears.
  EXPECT_FALSE(IsShown("TrainingPanel/yours") || IsShown("TrainingPanel/theirs"));
  PressBack();
  const auto script = std::make_shared<Scripted>();
  ASSERT_TRUE(Tutorials().StartTutorial(script));
  auto& trainings = *Ref(FindService<TutorialTrainingInfoService>());
  EXPECT_EQ(trainings.GetCritViewNo(2, 7, {}), 207);
  EXPECT_EQ(trainings.GetFighters(-2).size(), 9u);
  // Entries are indexed by step, so {0, 2} puts step 1, where WaitingTutorial starts, into
  // training 2.
  trainings.Initialize({0, 2});
  for (const int roll : {4, 5}) {
    Train(2, roll);
    EXPECT_EQ(IsShown("TrainingPanel/yours"), roll == 5);
    EXPECT_EQ(IsShown("TrainingPanel/theirs"), roll == 4);
    PressBack();
  }
}

TEST_F(TrainingBattleTest, TheFirstStepsBelongToNoTraining) {
  LogIn();
  auto& trainings = *Ref(FindService<TutorialTrainingInfoService>());
  trainings.Initialize({1, 1, 2});
  // Step 0 gets no training even though its entry is 1, and neither does step 3, which lies past
  // the end of the list.
  EXPECT_EQ(trainings.GetTrainingNo(0), 0);
  EXPECT_EQ(trainings.GetTrainingNo(2), 2);
  EXPECT_EQ(trainings.GetTrainingNo(3), 0);
}

}  // namespace
}  // namespace Zemlo
