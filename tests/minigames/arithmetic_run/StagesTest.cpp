/*
 * Checks which stages of the run are open for the energy used so far, and how a level in the
 * server's short form is read. Small models stand in for the game's own: the test changes their
 * thresholds and player between cases, and the controller reads them through the adapter. The
 * second test needs no controller and looks at the parsed level alone.
 */
#include "minigames/arithmetic_run/stages/MiniGamesController.h"
#include "minigames/arithmetic_run/stages/StageLevels.h"
#include "tests/game/model/FeaturesFixture.h"
#include "tests/minigames/arithmetic_run/RunTest.h"

namespace Zemlo::ArithmeticRun {

namespace {

struct StageGameplay : GameModel, IMiniGamesGameplayModel {
  using GameModel::GameModel;
  // Null until a test sets it, which stands for a player without a series.
  std::shared_ptr<IMiniGamesPlayer> MiniGamesPlayer() const override { return Player; }
  std::int32_t CurrentMiniGameLevelId() const override { return 1; }
  std::shared_ptr<PlayerArithmeticRun> Player;
};
struct StageStatics : StaticModel, IMiniGamesStaticModel, IMiniGamesGameSettings {
  Halvik::GraphicFiles* GraphicFiles() const override { return nullptr; }
  IStaticChests* Chests() const override { return nullptr; }
  IStaticItems* Items() const override { return nullptr; }
  // Throws so that an unexpected use shows up as a failure instead of passing with made-up
  // settings.
  LazyContainer& GameSettings() const override { throw std::logic_error("not used"); }
  // This one object is both the static data and its settings. The cast is needed because the
  // method is const but has to return a pointer that isn't.
  IMiniGamesGameSettings* Settings() const override { return const_cast<StageStatics*>(this); }
  const IMiniGamesData* Games() const override { return nullptr; }
  const IMiniGamesRewards* Rewards() const override { return nullptr; }
  const IMiniGamesObstacles* Obstacles() const override { return nullptr; }
  bool ArithmeticRunsEnabledValue() override { return true; }
  std::int32_t ArithmeticRunHomeBannerSortingOrder() override { return 0; }
  std::vector<std::int32_t> ArithmeticRunsStagesEnergyList() override { return Thresholds; }
  std::vector<std::int32_t> Thresholds;
};
struct StageAdapter : ModelAdapter {
  explicit StageAdapter(Root& live)
      : ModelAdapter(std::make_unique<StageGameplay>(live), std::make_unique<StageStatics>()), Live(live) {}
  Data::Root& GetDataRoot() const override { return Live; }
  std::function<ItemConfigs(const Gift&)> GetGiftRewards() const override { return {}; }
  // Refers to the caller's root, which therefore has to outlive the adapter.
  Root& Live;
};
// Leaves out what would happen around a level and just notes its result.
struct StageController : MiniGamesController {
  void OnBeforeLevelStart(std::function<void()>) override {}
  void OnArithmeticRunLevelFinished(ArithmeticRunLevelRunner::OnContextActionSelected,
                                    const LevelResultData& result) override {
    Results.push_back(result.Result);
  }
  std::vector<LevelResult> Results;
};

class StagesTest : public RunTest {};

TEST_F(StagesTest, UsedEnergyUnlocksStagesInOrder) {
  struct Case {
    std::vector<std::int32_t> Thresholds;
    std::int32_t Energy, Completed, Unlocked, EnergyToSpend;
    bool CanPlay;
    std::vector<MiniGameState> States;
  };
  constexpr auto Locked = MiniGameState::Locked, Unlocked = MiniGameState::Unlocked, Finished = MiniGameState::Finished;
  // With 35 energy the thresholds 10 and 30 are reached, so two stages are open and 60 - 35 = 25
  // is missing for the third. Reaching a threshold exactly is enough. Stages open in order: 7
  // energy would cover the 5, but the 10 before it is not reached, so nothing opens and 3 is
  // missing. After the last stage nothing more is required.
  const Case cases[] = {
      {{10, 30, 60}, 35, 1, 2, 25, true, {Finished, Unlocked, Locked}},
      {{10, 30, 60}, 30, 2, 2, 30, false, {Finished, Finished, Locked}},
      {{10, 5, 60}, 7, 0, 0, 3, false, {Locked, Locked, Locked}},
      {{10, 30}, 30, 1, 2, 0, true, {Finished, Unlocked}},
      {{10, 30}, 99, 2, 2, 0, false, {Finished, Finished}},
      {{}, 99, 0, 0, 0, false, {}},
  };
  Root live;
  StageAdapter adapter(live);
  auto& controller = SceneObject::Create("stages").AddComponent<StageController>();
  controller.Setup(adapter);
  // The missing player record is what switches the stages off. The last case has no thresholds
  // either, yet the games count as enabled there because a player exists.
  EXPECT_FALSE(controller.MiniGamesEnabled()) << "there is no series";
  for (const Case& each : cases) {
    SCOPED_TRACE(ToJson(each.Thresholds) + " " + std::to_string(each.Energy));
    // Setup isn't repeated, so the controller has to read the current models on each call and must
    // not keep values from an earlier case.
    static_cast<StageStatics&>(adapter.StaticData()).Thresholds = each.Thresholds;
    static_cast<StageGameplay&>(adapter.Gameplay()).Player =
        Parse<PlayerArithmeticRun>(Format(R"({{"en": {0}, "s": {1}}})", each.Energy, each.Completed));
    EXPECT_TRUE(controller.MiniGamesEnabled());
    EXPECT_EQ(controller.UnlockedStages(), each.Unlocked);
    EXPECT_EQ(controller.NextRequiredEnergySpend(), each.EnergyToSpend);
    // A stage can be played when more are unlocked than completed: 2 against 1 allows it, 2
    // against 2 doesn't.
    EXPECT_EQ(controller.CanPlayAnyGame(), each.CanPlay);
    for (std::size_t stage = 0; stage < each.States.size(); ++stage) {
      EXPECT_EQ(controller.GetGameState(static_cast<std::int32_t>(stage)), each.States[stage]) << stage;
    }
  }
}

TEST_F(StagesTest, ALevelFromTheServerFillsInWhatIsMissing) {
  const auto level = Parse<StaticArithmeticRunLevel>(R"({"l": 90, "w": 6, "agmm": 2.5, "p": {"spawn": [0.5]}, "obs": [
      {"o": 101, "spawn": [0.25, 18], "speed": [0, 0]},
      {"o": 101, "speed": [0.1, 0], "params": {"te_params": {"d": 4}, "ag_params": {"op": [{"t": "Division", "v": 2}]}}},
      {"o": 102, "params": {"dotf_params": {"dps": 3, "slow": 40}}}]})");
  level->SetKey(12);
  // The id isn't part of the JSON. It is the key under which the level is stored, written as text.
  EXPECT_EQ(level->Id(), "12");
  // The field agmm applies to multiplication and leaves addition at the neutral 1.
  EXPECT_EQ(level->GetProjectileDamageMultiplier(ArithmeticGateOperationType::Multiplication), 2.5f);
  EXPECT_EQ(level->GetProjectileDamageMultiplier(ArithmeticGateOperationType::Addition), 1);
  // A list that is too short is filled up with 0. A weapon or a score limit that isn't given reads
  // as -1.
  EXPECT_EQ(level->Player()->SpawnPosition(), Vector2(0.5f, 0));
  EXPECT_EQ(level->Player()->InitialWeaponId(), -1);
  EXPECT_EQ(level->Player()->MaxPlayerScore(), -1);

  const auto obstacles = level->Obstacles();
  ASSERT_EQ(obstacles.size(), 3);
  EXPECT_EQ(obstacles[0]->SpawnPosition(), Vector2(0.25f, 18));
  // A speed of zero in both directions counts as no movement, so callers get null and not a
  // movement that stands still.
  EXPECT_EQ(obstacles[0]->BaseMovement(), nullptr);
  EXPECT_EQ(obstacles[0]->Parameters(), nullptr);
  ASSERT_NE(obstacles[1]->BaseMovement(), nullptr);
  EXPECT_EQ(obstacles[1]->BaseMovement()->Speed(), Vector2(0.1f, 0));
  // This obstacle carries two sets of parameters, and the ones for the gate have to be returned.
  // The casts give null for any other type, which the check after each of them catches before the
  // pointer is used.
  const auto gate = std::dynamic_pointer_cast<const IArithmeticGateParameters>(obstacles[1]->Parameters());
  ASSERT_NE(gate, nullptr);
  EXPECT_EQ(gate->Operations().at(0)->OperationType(), ArithmeticGateOperationType::Division);
  const auto mud = std::dynamic_pointer_cast<const IDamageOverTimeFieldParameters>(obstacles[2]->Parameters());
  ASSERT_NE(mud, nullptr);
  EXPECT_EQ(mud->SlowPercentage(), 40);
}

}  // namespace

}  // namespace Zemlo::ArithmeticRun
