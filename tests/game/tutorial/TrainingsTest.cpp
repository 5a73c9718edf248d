#include <map>
#include <set>

#include "engine/template/Templates.h"
#include "framework/core/FindService.h"
#include "game/flow/GameServices.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"
#include "game/tutorial/initial/InitialTutorial_ServerData.h"
#include "game/tutorial/initial/TutorialRoot.h"
#include "game/tutorial/runner/InitialTutorialBase.h"
#include "game/tutorial/runner/TutorialManager.h"
#include "game/tutorial/training/Trainings.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

class TrainingsTest : public ShellTest {
 protected:
  ~TrainingsTest() override { Trainings::Initialize(nullptr); }
  void OnSceneCreated(SceneObject& canvas) override { Templates::Create("Tutorial", &canvas); }

  // A set makes the comparison independent of the order of the team and of its ranking.
  static std::set<std::int64_t> Ids(const TrainingData& training) {
    std::set<std::int64_t> ids;
    for (const auto& fighter : training.Team1) ids.insert(fighter.Id);
    return ids;
  }
};

// The questions can be asked before any battle exists. The answers are then the neutral ones: no
// goal reached, rolling allowed, roll number 0.
TEST_F(TrainingsTest, WithoutATutorialThereAreNoBattles) {
  EXPECT_EQ(Trainings::Get(-1), nullptr);
  EXPECT_FALSE(Trainings::AchievedGoal(-1));
  EXPECT_TRUE(Trainings::CanRollAfterGoal(-1));
  EXPECT_EQ(Trainings::PlayButtonStepNo(-1), 0);
}

TEST_F(TrainingsTest, AResumedBattleKeepsItsRollAndScore) {
  LogIn();
  Push(R"({"tutorial": {"tut_dmg": 120}, "tutorial_players_pids": [11, 12], "pinfo": {"12": {"name": "Ola"}}})");
  // Battle 2 resumes at roll 4 and takes the saved 120 points, while battle 1 keeps roll 1 and a
  // score of 0.
  Trainings::Initialize(std::make_shared<VuderiTrainingsDataInitializer>(2, 4));
  EXPECT_EQ(Trainings::PlayButtonStepNo(-1), 1);
  EXPECT_EQ(Trainings::PlayButtonStepNo(-2), 4);
  EXPECT_EQ(Trainings::Get(-1)->CurrentScore(), 0);
  TrainingData& battle = *Trainings::Get(-2);
  EXPECT_EQ(battle.CurrentScore(), 120);
  // The server names partners 11 and 12 but describes just 12. Partner 11 is left out, and eight
  // dummies bring the team to ten with the player.
  EXPECT_EQ(Ids(battle), (std::set<std::int64_t>{-107, -106, -105, -104, -103, -102, -101, -100, 12, MyPlayerId()}));
  EXPECT_EQ(Trainings::GetFighter(-2, 12)->Name, "Ola");
  EXPECT_EQ(Trainings::GetFighter(-2, -101)->Name, Translated("T_DUMMY_2"));

  // The goal counts delayed points unless told otherwise: 120 and 430 make 550, which is enough,
  // but 120 alone is not.
  battle.DelayedScore = 430;
  EXPECT_TRUE(Trainings::AchievedGoal(-2));
  EXPECT_FALSE(Trainings::AchievedGoal(-2, /*addDelayedScore=*/false));
  EXPECT_FALSE(Trainings::CanRollAfterGoal(-2));
  // Adding the points also clears the delayed ones. If they stayed, they would be counted twice,
  // as 980.
  battle.ChangeScore(MyPlayerId(), 430);
  EXPECT_EQ(battle.CurrentScore(), 550);
  EXPECT_EQ(battle.DelayedScore, 0);
  EXPECT_EQ(battle.GetMyTrainingPlace(), 1);
  EXPECT_EQ(battle.GetCurrentRanking()[1].CurrentScore, 547);
  for (const auto& fighter : battle.Team1) EXPECT_EQ(fighter.ScoreDiff(), fighter.Id == MyPlayerId() ? 430 : 0);
}

TEST_F(TrainingsTest, TheManagerAnswersForTheRunningTutorial) {
  LogIn();
  auto* tutorials = FindService<ITutorialManager>();
  // The manager answers with no value when there is no battle, whereas Trainings itself answers 0.
  EXPECT_EQ(tutorials->PlayButtonStepNo(-3), std::nullopt);
  Trainings::Initialize(std::make_shared<TrainingsDataInitializer>(3, 30));
  EXPECT_EQ(tutorials->PlayButtonStepNo(-3), 30);
  EXPECT_FALSE(tutorials->IsEnergyTrainingPending()) << "no tutorial is running";

  struct Waiting : InitialTutorialBase {
    Waiting() {
      // List is filled by its own initializer before this body runs, so its first step is there to
      // be changed.
      List.front()->OnStart = [] { FindService<TutorialManager>()->SetShouldWait(true); };
    }
    std::int32_t Version() const override { return 1; }
    std::int32_t InitStep() const override { return 0; }
    std::string Type() const override { return "Waiting"; }
    bool IsCompleted() const override { return false; }
    const StepList& Steps() const override { return List; }
    Halvik::PanelType BattlePanelType() const override { return {}; }
    StepList List{std::make_shared<TutorialStep>()};
  };
  ASSERT_TRUE(tutorials->StartInitialTutorial(std::make_shared<Waiting>()));
  EXPECT_TRUE(tutorials->IsEnergyTrainingPending());
  EXPECT_TRUE(tutorials->BlockLocalNotifications());
  EXPECT_TRUE(tutorials->BlockChat());
  // Reaching the goal of battle 3 is what ends the wait, although the tutorial itself is still
  // running.
  Trainings::Get(-3)->ChangeScore(MyPlayerId(), 500);
  EXPECT_FALSE(tutorials->IsEnergyTrainingPending());
}

TEST_F(TrainingsTest, EqualScoresShareAPlace) {
  TrainingData battle;
  EXPECT_EQ(battle.GetTrainingPlace(10), 0);
  battle.Team1 = {{.Id = 1, .CurrentScore = 250}, {.Id = 2, .CurrentScore = 179}};
  battle.Team2 = {{.Id = 3, .CurrentScore = 248}};
  // A place is one more than the number of better scores in both teams, but no more than the
  // number of fighters. So 248 shares place 2 with its equal, and 0 comes third although three
  // scores are better.
  for (const auto& [score, place] : std::map<std::int64_t, int>{{250, 1}, {248, 2}, {179, 3}, {0, 3}}) {
    EXPECT_EQ(battle.GetTrainingPlace(score), place) << score;
  }
}

TEST_F(TrainingsTest, EachBattleHasFivePartners) {
  LogIn();
  const auto team = [&](int count, std::int64_t battleId) {
    std::string ids;
    for (int id = 1; id <= count; ++id) ids += (id > 1 ? "," : "") + std::to_string(id);
    Push(R"({"tutorial_players_pids": [)" + ids + "], \"max_steps\": 5}");
    return TutorialRoot::TutorialBattleIds()->GetTeamIds(battleId);
  };
  using Ids = std::vector<std::int64_t>;
  // Battle 3 skips two groups of five and takes 11 to 15. The sign of the id does not matter, so 2
  // gives the second group.
  EXPECT_EQ(team(15, -3), (Ids{11, 12, 13, 14, 15}));
  EXPECT_EQ(team(15, 2), (Ids{6, 7, 8, 9, 10}));
  // Twelve partners leave just two for the third battle, so it falls back to the first five. With
  // three in all, it gets those three.
  EXPECT_EQ(team(12, -3), (Ids{1, 2, 3, 4, 5}));
  EXPECT_EQ(team(3, -3), (Ids{1, 2, 3}));
  EXPECT_EQ(TutorialRoot::TutorialBattleMaxSteps()->Value(), 5);
}

TEST_F(TrainingsTest, ViewsFindTheDummiesAndTheirGuild) {
  LogIn();
  InitialTutorial_ServerData::Setup();
  // The second call must not add the dummies again: the guild still has six members below.
  InitialTutorial_ServerData::Setup();
  const auto guild = Live().Guilds->GetGuild(-1);
  EXPECT_EQ(guild->Name.Value(), Translated("T_TUTORIAL_BAND_OF_DUMMIES"));
  EXPECT_EQ(guild->Power.Value(), 999);
  EXPECT_EQ(guild->Banner->GetKey(), "1_2_2_2_1_2");
  EXPECT_EQ(guild->Members->Value().size(), 6u);
  EXPECT_EQ(guild->Members->GetGuildMaster()->Id, -100);
  EXPECT_EQ(Live().PlayersInfo->GetPlayer(-105)->GuildId.Value(), -1);
  EXPECT_EQ(Live().PlayersInfo->GetPlayer(-105)->Name(), Translated("T_DUMMY"));
  EXPECT_NE(MyGuild(), nullptr) << "the real data stays";
}

}  // namespace
}  // namespace Zemlo
