/*
 * Plays small levels of the arithmetic run frame by frame and compares the army's score, weapon
 * and speed with what the obstacles should have done to them. Each test writes its level as JSON:
 * the helpers build one obstacle each, LevelJson makes a level of them, Prepare loads it and gives
 * an empty string on success, and Start sets the army going. RunTo or Frames then let time pass. A
 * position is "x y", where y is the distance that RunTo compares with, and an army begins with a
 * score of 10 unless the level says otherwise.
 */
#include "engine/animation/Animator.h"
#include "engine/space/Collider.h"
#include "engine/space/SpaceTransform.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "minigames/arithmetic_run/controller/analytics/AnalyticsEvent.h"
#include "minigames/arithmetic_run/controller/obstacles/ThresholdEncountersController.h"
#include "minigames/arithmetic_run/model/Numbers.h"
#include "minigames/arithmetic_run/view/army/PlayerArmyView.h"
#include "minigames/arithmetic_run/view/obstacles/CrowdBehaviour.h"
#include "minigames/arithmetic_run/view/weapons/WeaponProjectileBehaviour.h"
#include "minigames/arithmetic_run/view/weapons/WeaponSlotBehaviour.h"
#include "tests/minigames/arithmetic_run/RunTest.h"

namespace Zemlo::ArithmeticRun {

namespace {

// The ids of DataObject.json.
constexpr int Gate = 1;
constexpr int Wall = 4;
constexpr int Saw = 5;
constexpr int Lava = 7;
constexpr int Pickup = 9;
constexpr int Crowd = 10;

std::string ObstacleJson(int id, const std::string& position, std::string_view type, const std::string& parameters) {
  // The parameters sit in a block named after the type with a small first letter: "WeaponPickup"
  // gives "_weaponPickupParameters". The type must have at least one letter.
  const std::string block = std::string(1, static_cast<char>(std::tolower(type[0]))) + std::string(type.substr(1));
  return Format(R"({{"_obstacleId": {0}, "_spawnPosition": "{1}", "_parameters": {{"_type": "{2}",
                "_{3}Parameters": {{{4}}}}}}})",
                id, position, type, block, parameters);
}
std::string EncounterJson(int id, const std::string& position, int threshold, float reflection = 0) {
  return ObstacleJson(
      id, position, "ThresholdEncounter",
      Format(R"("_threshold": {0}, "_projectileDamageReflectionMultiplier": {1})", threshold, reflection));
}
std::string PickupJson(const std::string& position, std::string_view mode, int value = 0) {
  return ObstacleJson(Pickup, position, "WeaponPickup",
                      Format(R"("_weaponId": 1, "_weaponPickupMode": "{0}", "_value": {1})", mode, value));
}

class CombatTest : public RunTest {
 protected:
  template <class T>
  std::shared_ptr<T> Obstacle(int index = 0) {
    // The index counts the obstacles in the level's list and must lie inside it. An obstacle of
    // another type gives null.
    return std::dynamic_pointer_cast<T>(Run().Data()->Data()->Level()->Obstacles()[static_cast<std::size_t>(index)]);
  }
  template <class T>
  std::size_t CountOf() {
    return Scene().GetComponentsInChildren<T>().size();
  }
  void RunTo(float distance) {
    const auto isFinished = [&] { return Run().Data()->Data()->LevelState()->IsFinished(); };
    // The limit of frames ends the wait for an army that is held up, and a finished level ends it
    // too. So a return does not prove that the distance was reached.
    for (int i = 0; i < 3000 && Player().LevelPosition().Y < distance && !isFinished(); ++i) Frame();
  }
};

TEST_F(CombatTest, AnUnarmedArmyPaysToPass) {
  ASSERT_EQ(Prepare(LevelJson(EncounterJson(Wall, "0.5 30", 7))), "");
  Start();
  for (int i = 0; i < 300 && !Run().ThresholdEncounters()->IsAnyEncounterActive(); ++i) Frame();
  // The toll is taken as soon as the encounter begins, 10 - 7 = 3, but the way opens later: after
  // 30 frames the army is still held before 30, and after 45 more the encounter is resolved.
  EXPECT_EQ(Player().Score(), 3);
  Frames(30);
  EXPECT_LT(Player().LevelPosition().Y, 30);
  EXPECT_EQ(Obstacle<ThresholdEncounter>()->State(), ThresholdEncounterState::Active);
  Frames(45);
  EXPECT_EQ(Obstacle<ThresholdEncounter>()->State(), ThresholdEncounterState::Resolved);
  EXPECT_FALSE(Run().ThresholdEncounters()->IsAnyEncounterActive());
  Frames(600);
  EXPECT_EQ(Results, std::vector{LevelResult::Victory});
}

TEST_F(CombatTest, NothingToPayHoldsNobodyUp) {
  ASSERT_EQ(Prepare(LevelJson(EncounterJson(Wall, "0.5 30", 0))), "");
  Start();
  RunTo(40);
  EXPECT_GE(Player().LevelPosition().Y, 40);
  EXPECT_EQ(Player().Score(), 10);
}

TEST_F(CombatTest, AnArmedArmyShootsItsWayFree) {
  ASSERT_EQ(Prepare(LevelJson(EncounterJson(Wall, "0.5 30", 60, 0.5f), R"(, "_initialWeaponId": 1)")), "");
  Start();
  for (int i = 0; i < 300 && !Run().ThresholdEncounters()->IsAnyEncounterActive(); ++i) Frame();
  const int left = Obstacle<ThresholdEncounter>()->Threshold();
  EXPECT_GT(left, 0);
  EXPECT_LT(left, 60);  // it was hit from afar
  RunTo(40);
  EXPECT_EQ(Obstacle<ThresholdEncounter>()->State(), ThresholdEncounterState::Resolved);
  EXPECT_EQ(Player().Score(), 10);  // half a unit for each hit is none
}

TEST_F(CombatTest, AfterALostFightTheNextArmyWaitsForTheStart) {
  ASSERT_EQ(Prepare(LevelJson(EncounterJson(Wall, "0.5 30", 1000), R"(, "_initialWeaponId": 1)")), "");
  Start();
  for (int i = 0; i < 300 && !Run().ThresholdEncounters()->IsAnyEncounterActive(); ++i) Frame();
  ASSERT_TRUE(Run().ThresholdEncounters()->IsAnyEncounterActive());
  Run().ForceFinish();
  // Prepared again but not started. The lost encounter must not reach into the new run, or the
  // units would not stand idle before the start.
  ASSERT_EQ(RunTest::Prepare(), "");
  Frames(5);
  EXPECT_FALSE(Run().ThresholdEncounters()->IsAnyEncounterActive());
  const auto& army = *Scene().GetComponentInChildren<PlayerArmyView>();
  const auto& unit = *army.UnitsParent()->Host().GetComponentInChildren<ArmyUnit>();
  EXPECT_EQ(unit.Host().GetComponentInChildren<Animator>()->CurrentState(), "idle");
}

TEST_F(CombatTest, ASawTakesTheUnitsThatTouchIt) {
  const std::string army = R"(, "_initialScore": 60)";
  // The threshold of 1000 exceeds the army, yet some units survive: with an army of figures a saw
  // takes those it touches, not its threshold. Here the saw is in the middle of the way; below,
  // the army steers to 0.2 past a saw at 0.95 and loses nobody.
  ASSERT_EQ(Prepare(LevelJson(EncounterJson(Saw, "0.5 30", 1000), army)), "");
  Start();
  RunTo(40);
  EXPECT_GT(Player().Score(), 0);
  EXPECT_LT(Player().Score(), 60);
  EXPECT_EQ(Scene().GetComponentInChildren<PlayerArmyView>()->Units()->Count(), Player().Score());

  ASSERT_EQ(Prepare(LevelJson(EncounterJson(Saw, "0.95 30", 1000), army)), "");
  Start();
  Input().SetInputPosition(0.2f);
  RunTo(40);
  EXPECT_EQ(Player().Score(), 60);
}

TEST_F(CombatTest, ASingleFigurePaysWithItsScore) {
  Application::AddContentFolder("tests/minigames/arithmetic_run/content");
  const std::string enemy = ObstacleJson(Crowd, "0.5 20", "Crowd", R"("_crowdAmount": 1, "_crowdCharacterHealth": 3)");
  const std::string crate = PickupJson("0.5 35", "DestroyToCollectOrByCollision", 4);
  // One figure stands for the whole score here, so each obstacle takes its number from it: 10 - 3
  // for the crowd is 7, minus 4 for the crate is 3, minus 2 for the saw is 1.
  ASSERT_EQ(Prepare(LevelJson(enemy + "," + crate + "," + EncounterJson(Saw, "0.5 50", 2),
                              R"(, "_playerConfig": "SampleFigure")")),
            "");
  Start();
  RunTo(27);
  EXPECT_EQ(Player().Score(), 7);
  RunTo(42);
  EXPECT_EQ(Player().Score(), 3);
  EXPECT_EQ(Player().WeaponId(), 1);
  RunTo(60);
  EXPECT_EQ(Player().Score(), 1);
  Frames(600);
  EXPECT_EQ(Results, std::vector{LevelResult::Victory});
}

TEST_F(CombatTest, ShotsImproveTheSideThatTheyHit) {
  struct Case {
    std::string Before;
    ArithmeticGateOperationType Type;
    float Value;
  };
  // A hit adds the projectile multiplier, 1 unless given, to a summand or a factor: 3 becomes 4,
  // -10 becomes -8 and 1.5 becomes 2. It is taken off a divisor, so 1 falls to 0, while 0.25 - 1 =
  // -0.75 passes zero and turns into a multiplication by 0.75.
  const Case cases[] = {
      {R"({"_value": 3})", ArithmeticGateOperationType::Addition, 4},
      {R"({"_value": -10, "_projectileDamageMultiplier": 2})", ArithmeticGateOperationType::Addition, -8},
      {R"({"_operation": "Multiplication", "_value": 1.5, "_projectileDamageMultiplier": 0.5})",
       ArithmeticGateOperationType::Multiplication, 2},
      {R"({"_operation": "Division", "_value": 1})", ArithmeticGateOperationType::Division, 0},
      {R"({"_operation": "Division", "_value": 0.25})", ArithmeticGateOperationType::Multiplication, 0.75f},
  };
  for (const Case& expected : cases) {
    // One unit, so that the first volley is a single shot.
    ASSERT_EQ(Prepare(LevelJson(GateJson(20, expected.Before, R"({"_value": 1})"),
                                R"(, "_initialWeaponId": 1, "_initialScore": 1, "_spawnPosition": "0.2 8")")),
              "");
    Start();
    const auto gate = Obstacle<ArithmeticGate>();
    const auto before = gate->Operations()[0];
    // A hit puts a new operation into the gate, so the loop compares pointers and stops at the
    // first change, before a second shot can add to it.
    for (int i = 0; i < 200 && gate->Operations()[0] == before; ++i) Frame();
    EXPECT_EQ(gate->Operations()[0]->OperationType(), expected.Type) << expected.Before;
    EXPECT_FLOAT_EQ(gate->Operations()[0]->Value(), expected.Value) << expected.Before;
    EXPECT_EQ(gate->Operations()[1]->Value(), 1);
  }
}

TEST_F(CombatTest, NothingIsTooFastToHit) {
  ASSERT_EQ(Prepare(LevelJson(EncounterJson(Wall, "0.5 40", 1))), "");
  SceneObject& shot = Templates::Create("RunShot", Scene().Find("ArithmeticRun/view/world/projectiles"));
  SpaceTransform::Of(shot)->SetWorldPosition({3, 0.5f, 20});
  Frame();
  // At sixty frames a second this speed covers 100 units in a frame, while the wall is only 20
  // ahead. The shot would be far behind it at the end of the frame, so the contact has to be found
  // along the path.
  shot.GetComponent<SpaceBody>()->SetVelocity({0, 0, 6000});
  bool isHit = false;
  for (Collider* collider : Scene().Find("ArithmeticRun/view/world/encounters")->GetComponentsInChildren<Collider>()) {
    collider->Entered.Add(&shot, [&](const Ref<Collider>& other) { isHit = isHit || other->Layer() == 26; });
  }
  Frame();
  EXPECT_TRUE(isHit);
}

TEST_F(CombatTest, CrowdsAndUnitsTakeEachOther) {
  const std::string crowd = ObstacleJson(
      Crowd, "0.5 30", "Crowd",
      R"("_crowdAmount": 5, "_crowdCharacterHealth": 1, "_spawnPositionsRectangle": {"_rectangleCrowdAreaSize": "0.4 1"})");
  ASSERT_EQ(Prepare(LevelJson(crowd, R"(, "_initialScore": 60)")), "");
  EXPECT_EQ(CountOf<CrowdCharacterBehaviour>(), 5u);
  Start();
  RunTo(34);
  EXPECT_LT(Player().Score(), 60);
  Frames(60);
  EXPECT_LT(CountOf<CrowdCharacterBehaviour>(), 5u);

  ASSERT_EQ(Prepare(LevelJson(crowd, R"(, "_initialWeaponId": 1)")), "");  // nothing is left of the last level
  EXPECT_EQ(CountOf<CrowdCharacterBehaviour>(), 5u);
  Start();
  RunTo(34);
  EXPECT_EQ(Player().Score(), 10);

  ASSERT_EQ(
      Prepare(LevelJson(ObstacleJson(Crowd, "0.95 30", "Crowd", R"("_crowdAmount": 1, "_crowdCharacterHealth": 4)"),
                        R"(, "_crowdBehindDamagePlayer": true)")),
      "");
  Start();
  // The character stands at 0.95 and the army goes along 0.1, so they do not meet. With
  // "_crowdBehindDamagePlayer" a character that is passed still costs its health: 10 - 4 = 6.
  Input().SetInputPosition(0.1f);
  RunTo(40);
  EXPECT_EQ(Player().Score(), 6);  // it got past the army
}

TEST_F(CombatTest, WeaponsAreTakenOrShotFree) {
  struct Case {
    std::string Mode;
    bool IsArmed;
    std::int32_t Weapon;
    bool HasCost;
  };
  // Mode, armed or not, weapon afterwards (-1 for none) and whether the score fell. An unarmed
  // army pays for a crate that has to be destroyed, but gets the weapon only in the mode that also
  // allows collision. An armed one shoots it open for nothing, and its weapon 2 is replaced by 1.
  const Case cases[] = {
      {"CollectByCollision", false, 1, false},
      {"DestroyToCollect", false, -1, true},
      {"DestroyToCollectOrByCollision", false, 1, true},
      {"DestroyToCollect", true, 1, false},
      {"CollectByCollision", true, 1, false},
  };
  for (const Case& expected : cases) {
    const std::string weapon = expected.IsArmed ? R"(, "_initialWeaponId": 2)" : "";
    ASSERT_EQ(Prepare(LevelJson(PickupJson("0.5 30", expected.Mode, 3), weapon)), "");
    Start();
    RunTo(36);
    EXPECT_EQ(Player().WeaponId(), expected.Weapon) << expected.Mode << expected.IsArmed;
    EXPECT_EQ(Player().Score() < 10, expected.HasCost) << expected.Mode << expected.IsArmed;
  }
}

TEST_F(CombatTest, OnlySomeUnitsAreArmed) {
  ASSERT_EQ(Prepare(LevelJson("", R"(, "_initialScore": 7, "_initialWeaponId": 1)")), "");
  const auto armed = [&] {
    int count = 0;
    for (const WeaponSlotBehaviour* slot : Scene().GetComponentsInChildren<WeaponSlotBehaviour>()) {
      if (slot->Host().GetComponentInChildren<WeaponBehaviour>() != nullptr) ++count;
    }
    return count;
  };
  EXPECT_EQ(armed(), 4);  // every second one
  Score().TryAddScore(80);
  // Every second one of 87 units would be 44, so the number of armed units stops growing well
  // before that.
  EXPECT_EQ(armed(), 12);
  Player().SetWeaponId(3);  // the whole army has one cannon
  EXPECT_EQ(armed(), 1);
  Player().SetWeaponId(-1);
  EXPECT_EQ(armed(), 0);
}

TEST_F(CombatTest, LavaHurtsOnlyWhileTheArmyIsInIt) {
  const std::string lava =
      ObstacleJson(Lava, "0.5 20", "DamageOverTimeField", R"("_damagePerSecond": 10, "_slowPercentage": 50)");
  const std::string other =
      ObstacleJson(Lava, "0.5 20.2", "DamageOverTimeField", R"("_damagePerSecond": 5, "_slowPercentage": 20)");
  ASSERT_EQ(Prepare(LevelJson(lava + "," + other, R"(, "_initialScore": 50)")), "");
  Start();
  RunTo(20);
  // The slower field alone decides: 50 percent gives 0.5, while both multiplied would give 0.5 *
  // 0.8 = 0.4.
  EXPECT_FLOAT_EQ(Player().MaxSpeedModifier(), 0.5f);
  const std::int32_t inside = Player().Score();
  EXPECT_LT(inside, 50);
  RunTo(23);
  const std::int32_t after = Player().Score();
  EXPECT_LT(after, inside);
  EXPECT_EQ(Player().MaxSpeedModifier(), 1);
  RunTo(40);
  EXPECT_EQ(Player().Score(), after);

  // A field that disappears while the army stands in it is left, too.
  ASSERT_EQ(Prepare(), "");
  Start();
  RunTo(20);
  Scene().Find("ArithmeticRun/view/world/fields")->DestroyChildren();
  Frames(2);
  EXPECT_EQ(Player().MaxSpeedModifier(), 1);
}

TEST_F(CombatTest, TheFrameRateDoesNotDecideAFight) {
  const std::string level = LevelJson(
      GateJson(24, R"({"_value": 5})", R"({"_operation": "Division", "_value": 3})") + "," +
          ObstacleJson(
              Crowd, "0.5 34", "Crowd",
              R"("_crowdAmount": 12, "_crowdCharacterHealth": 2, "_spawnPositionsRectangle": {"_rectangleCrowdAreaSize": "4 2"})") +
          "," + EncounterJson(Saw, "0.4 46", 1) + "," + EncounterJson(Wall, "0.5 60", 40, 1) + "," +
          EncounterJson(3, "0.5 80", 10, 1),
      R"(, "_initialScore": 40, "_initialWeaponId": 2)");
  const auto play = [&](int framesPerSecond) {
    // The same seed gives each run the same random numbers, so only the length of the frames
    // differs.
    LevelRandom().Seed(7);
    std::string log;
    EXPECT_EQ(Prepare(level), "");
    Start();
    for (int tenth = 0; tenth < 200 && Results.empty(); ++tenth) {
      // The input moves between 0.1 and 0.9, and only once in a tenth of a second, so it changes
      // at the same moments at each rate.
      Input().SetInputPosition(0.5f + 0.4f * std::sin(static_cast<float>(tenth) / 9));
      // Rates have to be multiples of 10: then 10, 30, 60 and 120 give 1, 3, 6 and 12 frames,
      // which add up to the same tenth.
      for (int i = 0; i < framesPerSecond / 10; ++i) Frame(1.0 / framesPerSecond);
      if (Results.empty()) log += Format("{0} {1}, ", Player().LevelPosition().Y, Player().Score());
    }
    // Left in place, the result would end the loop of the next run before its first frame.
    Results.clear();
    return log;
  };
  const std::string expected = play(60);
  for (const int rate : {10, 30, 120}) EXPECT_EQ(play(rate), expected) << rate;
}

struct AnalyticsLog : IArithmeticRunAnalyticsModule {
  void ProcessEvent(const Controller::Analytics::IAnalyticsEvent& analyticsEvent) override {
    if (analyticsEvent.Name() == "player_pos") return;
    for (const auto& [key, value] : analyticsEvent.Parameters()) Text += key + "=" + value + " ";
    Text += "\n";
  }
  std::string Text;
};

TEST_F(CombatTest, TheHostLearnsWhatHappened) {
  const auto log = std::make_shared<AnalyticsLog>();
  Analytics = log;
  // Both sides of the gate make 15 of 10, as 10 + 5 or 10 * 1.5, so the score does not tell which
  // one was taken; bi_ag_result does. The wall then takes 3, and the saw at 0.95 is passed on the
  // other side and costs nothing, which leaves 12.
  ASSERT_EQ(Prepare(LevelJson(GateJson(20, R"({"_value": 5})", R"({"_operation": "Multiplication", "_value": 1.5})") +
                              "," + EncounterJson(Wall, "0.5 40", 3) + "," + EncounterJson(Saw, "0.95 50", 1))),
            "");
  Start();
  Input().SetInputPosition(0.1f);
  RunTo(100);
  EXPECT_EQ(log->Text,
            "bi_name=state bi_l_id=level bi_l_state=0 bi_score=10 bi_l_obs=3 \n"
            "bi_name=arithmetic_gate bi_score=15 bi_obs_pos=(0.50, 20.00) bi_obs_s_id=1 bi_obs_i_id=1 "
            "bi_ag_op_0=Addition bi_ag_val_0=5 bi_ag_op_1=Multiplication bi_ag_val_1=1.5 bi_ag_result=1 \n"
            "bi_name=threshold_encounter bi_score=12 bi_obs_pos=(0.50, 40.00) bi_obs_s_id=4 bi_obs_i_id=2 bi_te_th=3 "
            "bi_te_result=False \n"
            "bi_name=threshold_encounter bi_score=12 bi_obs_pos=(0.95, 50.00) bi_obs_s_id=5 bi_obs_i_id=3 bi_te_th=1 "
            "bi_te_result=False \n"
            "bi_name=state bi_l_id=level bi_l_state=1 bi_score=12 \n");
}

}  // namespace

}  // namespace Zemlo::ArithmeticRun
