/*
 * Checks the run's records and small model classes mostly on their own, without playing a level.
 * Records are read from JSON with Parse, built directly or replaced by small local types, and then
 * asked for their derived values or pushed through their state changes. Tests that need the core
 * services or the captured log use the StaticRecords fixture, the others run without one.
 */
#include "engine/app/DeviceFacts.h"
#include "minigames/arithmetic_run/model/Numbers.h"
#include "tests/minigames/arithmetic_run/RunTest.h"

namespace Zemlo::ArithmeticRun {

namespace {

using Type = ArithmeticGateOperationType;

TEST(GateOperations, HaveALabelAndALook) {
  struct Case {
    Type Operation;
    float Value;
    std::string Text;
    bool IsPositive;
  };
  // Sums are shown without their fraction, but the sign comes from the full value: -0.5 becomes
  // "-0" and still counts as negative. Factors keep their fraction. An operation of the type None
  // has no label and counts as positive.
  const Case cases[] = {{Type::Addition, 2.7f, "+2", true},
                        {Type::Addition, -0.5f, "-0", false},
                        {Type::Addition, -12, "-12", false},
                        {Type::Multiplication, 2, "x2", true},
                        {Type::Multiplication, 1.5f, "x1.5", true},
                        {Type::Division, 4, "÷4", false},
                        {Type::None, 3, "", true}};
  // The decimal sign follows the device language, which is shared by the whole process. It is set
  // before the labels are read and put back at the end, so that later tests don't inherit the
  // Polish comma.
  DeviceFacts::Get().Language = "en";
  for (const Case& expected : cases) {
    const Gameplay::ArithmeticGateOperation operation(expected.Value, expected.Operation, 1, 0, 0);
    EXPECT_EQ(operation.GetValueAsText(), expected.Text);
    EXPECT_EQ(operation.IsPositive(), expected.IsPositive) << expected.Text;
  }
  DeviceFacts::Get().Language = "pl";
  EXPECT_EQ(Gameplay::ArithmeticGateOperation(1.5f, Type::Multiplication, 1, 0, 0).GetValueAsText(), "x1,5");
  DeviceFacts::Get().Language = "en";
}

TEST(GameplayRecords, ChangeTheirStateOnce) {
  LevelState level;
  EXPECT_TRUE(level.TryStartLevel());
  EXPECT_FALSE(level.TryStartLevel());
  EXPECT_TRUE(level.TryFinishLevel(false));
  // The first result stands: a later victory is refused and doesn't replace the defeat.
  EXPECT_FALSE(level.TryFinishLevel(true));
  EXPECT_EQ(level.Result(), LevelResult::Defeat);

  ArithmeticGate gate({}, *Parse<ObstacleParameters::ArithmeticGateParameters>("{}"));
  // The argument tells whether the left side was taken, so false ends in RightChosen, and a second
  // touch can't change that.
  EXPECT_TRUE(gate.TryResolve(false));
  EXPECT_FALSE(gate.TryResolve(true));
  EXPECT_EQ(gate.State(), ArithmeticGateState::RightChosen);
  // A gate has two sides, so 2 is the first index out of range.
  EXPECT_THROW(gate.ChangeArithmeticOperation(2, nullptr), std::out_of_range);

  ThresholdEncounter encounter({}, *Parse<ObstacleParameters::ThresholdEncounterParameters>(R"({"_threshold": 3})"));
  // An encounter has to become active before it can be resolved.
  EXPECT_FALSE(encounter.TryChangeToResolvedState());
  EXPECT_TRUE(encounter.TryChangeToActiveState());
  // Damage beyond the threshold is cut off: 3 - 5 ends at 0 and not at -2.
  encounter.TryResolveWeaponProjectileDamage(5);
  EXPECT_EQ(encounter.Threshold(), 0);

  const auto pickup = [](const std::string& mode) {
    return WeaponPickup({}, Parse<ObstacleParameters::WeaponPickupParameters>(
                                R"({"_value": 7, "_weaponPickupMode": ")" + mode + "\"}"));
  };
  // A pickup that is only collected by touch begins with nothing left to shoot away. One that can
  // also be destroyed begins with its full value.
  EXPECT_EQ(pickup("CollectByCollision").CurrentValue(), 0);
  EXPECT_EQ(pickup("DestroyToCollectOrByCollision").CurrentValue(), 7);
}

TEST(BonusBars, DivideTheirLength) {
  struct Bonus : IBonusBarParameters::IBonusBatBonusConfig {
    explicit Bonus(float percentage) : Share(percentage) {}
    float Percentage() const override { return Share; }
    std::int32_t Value() const override { return 1; }
    const std::string& ColorHex() const override { return Color; }
    float Share;
    std::string Color = "#00FF00";
  };
  struct Parameters : IBonusBarParameters {
    bool Bouncing() const override { return IsBouncing; }
    float AnimationTime() const override { return 1; }
    std::vector<std::shared_ptr<const IBonusBatBonusConfig>> Bonuses() const override {
      return {std::make_shared<Bonus>(25.f), std::make_shared<Bonus>(75.f)};
    }
    bool IsBouncing = false;
  } parameters;
  BonusBarObstacle bar({}, parameters);
  // The bonuses lie end to end in the order of their shares: 25 percent covers 0 to 0.25, and the
  // next 75 percent goes on from there to 1.
  EXPECT_EQ(bar.Bonuses()[1]->Min(), 0.25f);
  EXPECT_EQ(bar.Bonuses()[1]->Max(), 1);
  // An index below 0 is refused and leaves the choice open. Once an index has been accepted,
  // another one is refused.
  EXPECT_FALSE(bar.TryAddSelectedIndex(-1));
  EXPECT_TRUE(bar.TryAddSelectedIndex(1));
  EXPECT_FALSE(bar.TryAddSelectedIndex(0));
  parameters.IsBouncing = true;
  // A bouncing bar fits its bonuses into half the length, so the last one ends at 0.5 instead of
  // 1.
  EXPECT_EQ(BonusBarObstacle({}, parameters).Bonuses()[1]->Max(), 0.5f);
}

class StaticRecords : public CoreTest {};

TEST_F(StaticRecords, KeepTheirDefaults) {
  const auto level = Parse<StaticLevel>(R"({"_arithmeticGatesSettings": {"_configs": [
      {"_type": "Addition", "_projectileDamageMultiplier": 2}, {"_type": "Addition"}]}, "_obstacles": [
      {"_obstacleMovement": {"_speed": "1 2"}}, {"_isMoving": true, "_obstacleMovement": {"_speed": "1 2"}},
      {"_parameters": {"_type": "BonusBar"}}]})");
  EXPECT_EQ(level->Player()->ArmyMaxSize(), 100);
  EXPECT_EQ(level->Player()->MaxPlayerScore(), -1);
  EXPECT_TRUE(level->ShowScore());
  // The type Addition is listed twice, and the first entry wins. A type without an entry gets the
  // neutral factor 1.
  EXPECT_EQ(level->ArithmeticGatesSettings()->GetProjectileDamageMultiplier(Type::Addition), 2);
  EXPECT_EQ(level->ArithmeticGatesSettings()->GetProjectileDamageMultiplier(Type::Division), 1);
  // A speed alone doesn't make an obstacle move: without _isMoving the movement is reported as
  // missing.
  EXPECT_EQ(level->Obstacles()[0]->BaseMovement(), nullptr);
  EXPECT_EQ(level->Obstacles()[1]->BaseMovement()->Speed(), Vector2(1, 2));
  // Parameters that are named by type but not given pass the reading and throw only when they are
  // asked for.
  EXPECT_THROW(level->Obstacles()[2]->Parameters(), std::out_of_range);
}

TEST_F(StaticRecords, CrowdsStandApartOrAreSmaller) {
  const auto parameters = Parse<ObstacleParameters::CrowdParameters>(R"({"_crowdAmount": 3,
      "_minSpawnDistanceBetweenCharacters": 10, "_spawnPositionsRectangle": {"_rectangleCrowdAreaSize": "1 1"}})");
  const CrowdData crowd({}, parameters);
  // No two points in a square of 1 x 1 are 10 apart, so one character finds a place. The other two
  // are left out and logged, and the crowd is still created.
  EXPECT_EQ(crowd.CrowdCharacters().size(), 1u);
  EXPECT_NE(
      Logged().find("Can't spawn objects:2 with parameters: amountToSpawn:3 minDistance:10 maxTreiesPerPosition:5"),
      std::string::npos);

  const auto circle = Parse<ObstacleParameters::CrowdParameters>(R"({"_crowdAmount": 20,
      "_crowdSpawnPositionsType": "Circle", "_spawnPositionsCircle": {"_radiusCrowdAreaSize": 4}})");
  const std::vector<Vector3> positions = circle->SpawnPositionsStrategy().GetPositions(20, 0.5f, 20);
  ASSERT_EQ(positions.size(), 20u);
  // The circle lies around (0, 0, 2) and not around the origin. The extra 0.001 allows for
  // rounding.
  for (const Vector3 position : positions) EXPECT_LE(Distance(position, {0, 0, 2}), 4.001f);
  EXPECT_TRUE(circle->SpawnPositionsStrategy().GetPositions(0, 1, 5).empty());
}

TEST_F(StaticRecords, AssetsAreLoadedOnceAndFailuresReachTheLevel) {
  // Hands out a promise that the test settles by hand, so the order in which the loads end is
  // under its control.
  struct CountingAsset : ITemplateAsset {
    Promise<> Load() override {
      ++Loads;
      return Loading;
    }
    SceneObject* Loaded() const override { return nullptr; }
    Promise<> Loading;
    int Loads = 0;
  };
  const auto one = std::make_shared<CountingAsset>();
  const auto two = std::make_shared<CountingAsset>();
  const ObjectAssetsLoadConfig configs[] = {{1, {one}}, {2, {two}}};
  const ObjectAssetsPreloader preloader(configs);
  // An empty list has nothing to wait for and is done at once. An unknown id throws from the call
  // itself instead of rejecting the promise.
  EXPECT_TRUE(preloader.LoadAssets({}).IsResolved());
  EXPECT_THROW(preloader.LoadAssets(std::vector{3}), std::invalid_argument);

  const Promise<> both = preloader.LoadAssets(std::vector{1, 2});
  one->Loading.Resolve();
  // One finished load is not enough. The promise for both settles here when the second one fails,
  // and it passes that failure on.
  EXPECT_TRUE(both.IsPending());
  two->Loading.Reject("lost");
  EXPECT_TRUE(both.IsRejected());
  EXPECT_EQ(two->Loads, 1);

  const ObjectAssetsLoadConfig twice[] = {{1, {one}}, {1, {two}}};
  // Two configs with the same id are refused when the preloader is built, before anything is
  // loaded.
  EXPECT_THROW(ObjectAssetsPreloader{twice}, std::invalid_argument);
  EXPECT_TRUE(RemoteAsset<SceneObject>(5).Load().IsRejected());  // there is no loader here
}

}  // namespace

}  // namespace Zemlo::ArithmeticRun
