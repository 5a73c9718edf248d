/*
 * Drives the run's scene frame by frame and checks what a player would notice: score, position,
 * results, ground and army. A test usually hands a level as JSON to Prepare, sets it going with
 * Start, steers through Input and lets time pass with Frames, so the game stands still between two
 * checks. The end of a level arrives in Results through the callback that Start passes on. The
 * test of the ground grid takes a shortcut and works on a template without any level.
 */
#include "engine/space/Collider.h"
#include "engine/space/SpaceTransform.h"
#include "minigames/arithmetic_run/controller/LevelProceduralGrid.h"
#include "minigames/arithmetic_run/view/army/PlayerArmyView.h"
#include "minigames/arithmetic_run/view/obstacles/ArithmeticGateBehaviour.h"
#include "tests/minigames/arithmetic_run/RunTest.h"

namespace Zemlo::ArithmeticRun {

namespace {

// A value without an _operation is added. LoseAll takes away more than the 10 units that LevelJson
// starts with, which is enough to lose the whole army at the first gate.
const std::string AddFive = R"({"_value": 5})";
const std::string Double = R"({"_operation": "Multiplication", "_value": 2})";
const std::string LoseAll = R"({"_value": -50})";

TEST_F(RunTest, TheTouchedSideOfAGateCounts) {
  ASSERT_EQ(Prepare(LevelJson(GateJson(20, AddFive, Double) + "," + GateJson(40, AddFive, Double))), "");
  Start();
  // At 0.9 the player takes the right side of the gate at 20, which doubles 10 to 20. At 0.1 the
  // left side of the gate at 40 then adds 5, which makes 25. The first wait has to end between the
  // two gates, otherwise the new steering comes too late for the second one.
  Input().SetInputPosition(0.9f);
  Frames(150);
  EXPECT_EQ(Player().Score(), 20);
  Input().SetInputPosition(0.1f);
  Frames(200);
  EXPECT_EQ(Player().Score(), 25);
  Frames(400);
  EXPECT_EQ(Results, std::vector{LevelResult::Victory});
}

TEST_F(RunTest, TheFrameRateDoesNotChangeTheResult) {
  // Plays 13 seconds of the same level from a fresh Prepare and returns a trace taken ten times a
  // second. The input depends on the tenth and not on the frame, so all rates are steered alike.
  const auto play = [&](int framesPerSecond) {
    std::string log;
    EXPECT_EQ(Prepare(LevelJson(GateJson(20, AddFive, Double) + "," + GateJson(45, Double, AddFive) + "," +
                                GateJson(70, AddFive, LoseAll))),
              "");
    Start();
    for (int tenth = 0; tenth < 130; ++tenth) {
      Input().SetInputPosition(0.5f + 0.45f * std::sin(static_cast<float>(tenth) / 9));
      // A rate has to be a multiple of 10 to fill a tenth exactly: 30 gives 3 frames of 1/30 s,
      // while 25 would give 2 and lose time.
      for (int i = 0; i < framesPerSecond / 10; ++i) Frame(1.0 / framesPerSecond);
      log += Format("{0} {1} {2}, ", Player().LevelPosition().X, Player().LevelPosition().Y, Player().Score());
    }
    return log;
  };
  const std::string expected = play(60);
  // The traces are compared as text, so even a small drift in position that shows up in the
  // printed digits fails the test.
  for (const int rate : {10, 30, 120}) EXPECT_EQ(play(rate), expected) << rate;
}

TEST_F(RunTest, ScoresAreTruncatedAndStayInRange) {
  struct Case {
    std::int32_t Before;
    std::function<std::int32_t(PlayerScoreController&)> Change;
    std::int32_t After;
  };
  constexpr std::int32_t Highest = std::numeric_limits<std::int32_t>::max();
  // Fractions are cut off, not rounded: 7 x 1.5 = 10.5 becomes 10. Sums and products beyond the
  // 32-bit range stop at Highest instead of wrapping, dividing by 0 changes nothing, and a factor
  // that is not a number gives 0.
  const Case cases[] = {
      {5, [](auto& score) { return score.TryAddScore(-8); }, 0},
      {3, [](auto& score) { return score.TryMultiplyScore(0.5f); }, 1},
      {7, [](auto& score) { return score.TryMultiplyScore(1.5f); }, 10},
      {41, [](auto& score) { return score.TryDivideScore(41); }, 1},
      {10, [](auto& score) { return score.TryDivideScore(3); }, 3},
      {10, [](auto& score) { return score.TryDivideScore(0); }, 10},
      {Highest - 1, [](auto& score) { return score.TryAddScore(Highest); }, Highest},
      {1'000'000, [](auto& score) { return score.TryMultiplyScore(1e9f); }, Highest},
      {9, [](auto& score) { return score.TryMultiplyScore(std::nanf("")); }, 0},
  };
  ASSERT_EQ(Prepare(LevelJson()), "");
  for (const Case& expected : cases) {
    Player().SetScore(expected.Before);
    // The Try methods return the change that really took place, not the one asked for: 5 with -8
    // ends at 0 and returns -5.
    EXPECT_EQ(expected.Change(Score()), expected.After - expected.Before);
    EXPECT_EQ(Score().Score(), expected.After);
  }
  ASSERT_EQ(Prepare(LevelJson("", R"(, "_maxPlayerScore": 50)")), "");
  // With a limit of 50, 10 x 10 stops at 50, so 40 is what was gained.
  EXPECT_EQ(Score().TryMultiplyScore(10), 40);
}

TEST_F(RunTest, InvalidLevelsAreRefusedWithTheReason) {
  struct Case {
    std::string Level;
    std::string Reason;
  };
  // Prepare asks for the id "level", so a record with another id is not found. The messages count
  // obstacles from 1, which is why the faulty one after a good gate is called obstacle 2.
  const Case cases[] = {
      {R"({"ObjectGUID": "other"})", R"(the run has no level "level")"},
      {R"({"ObjectGUID": "level"})", R"(the level "level" is invalid: its size is 0 x 0)"},
      {LevelJson(R"({"_obstacleId": 77})"),
       R"(the level "level" is invalid: obstacle 1: there is no obstacle with the id 77)"},
      {LevelJson("null"), R"(the level "level" is invalid: obstacle 1: it is empty)"},
      {LevelJson(GateJson(20, AddFive, Double) + R"(, {"_obstacleId": 1, "_parameters": {"_type": "Crowd"}})"),
       R"(the level "level" is invalid: obstacle 2: it has no parameters for an obstacle of the type ArithmeticGate)"},
      {LevelJson("", R"(, "_playerConfig": "")"), R"(the level "level" has no template for its player)"},
  };
  for (const Case& expected : cases) EXPECT_EQ(Prepare(expected.Level), expected.Reason);
  EXPECT_EQ(Prepare(LevelJson()), "");  // the next one can be played
}

TEST_F(RunTest, ALevelIsLostWhenTheLastUnitHasFallen) {
  ASSERT_EQ(Prepare(LevelJson(GateJson(20, LoseAll, LoseAll))), "");
  Start();
  // The bound of 300 frames turns a gate that takes nothing into a failed check instead of an
  // endless loop.
  for (int i = 0; i < 300 && Player().Score() > 0; ++i) Frame();
  Frames(5);
  EXPECT_TRUE(Results.empty());  // the army is still being counted down
  Frames(40);
  EXPECT_EQ(Results, std::vector{LevelResult::Defeat});
  // A level that has already ended reports no second result when it is forced to finish.
  Run().ForceFinish();
  EXPECT_EQ(Results.size(), 1u);

  ASSERT_EQ(Prepare(), "");  // a retry begins with everything as it was
  EXPECT_EQ(Player().Score(), 10);
  EXPECT_EQ(Player().LevelPosition(), Vector2(0.5f, 5));
  Start();
  // Results keeps the defeat from the first try, so the forced end of the running retry makes it
  // two.
  Run().ForceFinish();
  EXPECT_EQ(Results.size(), 2u);
}

TEST_F(RunTest, ALevelThatIsLostBeforeItsStartIsReported) {
  ASSERT_EQ(Prepare(LevelJson("", R"(, "_initialScore": 0)")), "");
  Frames(3);
  EXPECT_TRUE(Results.empty());
  // A score of 0 is noticed before the start, but the report needs the callback that Start hands
  // over, and it comes within that call.
  Start();
  EXPECT_EQ(Results, std::vector{LevelResult::Defeat});
}

TEST_F(RunTest, OnlyTheLaneNearThePlayerExists) {
  struct Spawner : ILevelSpawner, Tracked {
    void SpawnElements(float start, float length) override { Log += Format("+{0}/{1} ", start, length); }
    void DespawnElements(float start, float length) override { Log += Format("-{0}/{1} ", start, length); }
    void DespawnAll() override { Log += "none "; }
    std::string Log;
  } spawner;
  ASSERT_EQ(Prepare(LevelJson()), "");
  LevelController& level = *Run().Level();
  level.AddLevelSpawner(spawner);
  // Adding the same spawner twice must not double its calls. A spawner that joins late is told at
  // once about the stretch that already exists, here 0 to 80.
  level.AddLevelSpawner(spawner);
  EXPECT_EQ(std::exchange(spawner.Log, ""), "+0/80 ");
  // X runs against the lane position around the middle: (0.5 - 0.25) x 6 = 1.5. At 90 there is no
  // ground yet, and the answer is the zero vector.
  EXPECT_EQ(level.GetWorldPosition({0.25f, 30}), Vector3(1.5f, 0, 30));
  EXPECT_EQ(level.GetWorldPosition({0.5f, 90}), Vector3());

  Player().SetLevelPosition({0.5f, 45});
  Frames(1);
  // Moving from 5 to 45 shifts the window by one segment of 20: what lies behind the player goes
  // first, then 80 to 100 is added.
  EXPECT_EQ(std::exchange(spawner.Log, ""), "-0/20 +80/20 ");
  level.DespawnLevel();
  EXPECT_EQ(spawner.Log, "none ");
  Frames(1);
  EXPECT_EQ(Scene().GetComponentsInChildren<LevelProceduralGrid>().size(), 0u);
  EXPECT_EQ(level.PlayerView(), nullptr);
}

TEST_F(RunTest, TheGroundIsAGridOfUnits) {
  LevelProceduralGrid& grid = *Templates::Create("RunSegment").GetComponent<LevelProceduralGrid>();
  grid.GenerateOrReuse(4, 3);
  const std::shared_ptr<const Mesh> mesh = grid.CurrentMesh();
  // A grid of 4 x 3 cells has 5 x 4 = 20 corners. Its 12 cells take two triangles of three indices
  // each, which makes 72.
  ASSERT_EQ(mesh->Vertices.size(), 20u);
  EXPECT_EQ(mesh->Triangles.size(), 72u);
  EXPECT_EQ(mesh->Vertices.back(), Vector3(4, 0, 3));
  EXPECT_EQ(mesh->Uvs.back(), Vector2(1, 1));
  // Positions outside the grid are pulled back to its edge: 1.7 counts as 1 and 9 as 3.
  EXPECT_EQ(grid.GetWorldPosition({1.7f, 9}), Vector3(4, 0, 3));
  grid.GenerateOrReuse(4, 3);
  // The pointers are compared, so the same size has to keep the very same mesh and not build an
  // equal one.
  EXPECT_EQ(grid.CurrentMesh(), mesh);
}

TEST_F(RunTest, ObstaclesMoveWhileThePlayerIsNear) {
  const std::string movement = R"({"_obstacleId": 1, "_spawnPosition": "0.5 60", "_isMoving": true, "_obstacleMovement":
      {"_speed": "0.1 -2", "_activeOnlyWhenInCamera": true}})";
  ASSERT_EQ(Prepare(LevelJson(movement)), "");
  const auto position = [&] { return Run().Data()->Data()->Level()->Obstacles()[0]->LevelPosition(); };
  Start();
  // The obstacle has to stay at 60 until the player is about 35 units away. Only then may the next
  // 60 frames move it.
  for (int i = 0; i < 300 && Player().LevelPosition().Y < 24.8f; ++i) Frame();
  EXPECT_EQ(position(), Vector2(0.5f, 60));
  Frames(60);
  EXPECT_NEAR(position().Y, 58, 0.3f);
  EXPECT_EQ(position().X, 1);  // it stops at the edge
}

TEST_F(RunTest, AnObstacleThatRunsAheadIsShownOnce) {
  const std::string gate = R"({"_obstacleId": 1, "_spawnPosition": "0.5 70", "_isMoving": true, "_obstacleMovement":
      {"_speed": "0 20"}})";
  ASSERT_EQ(Prepare(LevelJson(gate)), "");
  Start();
  for (int i = 0; i < 300 && Player().LevelPosition().Y < 30; ++i) Frame();
  // The gate starts inside the first stretch of 80 units and runs at 20 a second into ground that
  // is spawned later. That later spawning must not give it a second view.
  EXPECT_EQ(Scene().GetComponentsInChildren<ArithmeticGateNewBehaviour>().size(), 1u);
}

TEST_F(RunTest, UnitsAppearAndFallOneByOne) {
  ASSERT_EQ(Prepare(LevelJson("", R"(, "_armyMaxSize": 12)")), "");
  PlayerArmyView& army = *Scene().GetComponentInChildren<PlayerArmyView>();
  const auto count = [&] { return army.Units()->Count(); };
  EXPECT_EQ(count(), 10);
  // The second argument spreads the loss over time: after 10 frames some units have fallen but not
  // all six, and 30 frames later 4 are left.
  Score().TryAddScore(-6, 0.5f);
  Frames(10);
  EXPECT_GT(count(), 4);
  EXPECT_LT(count(), 10);
  Frames(30);
  EXPECT_EQ(count(), 4);

  // Those in front fall first, and the places of the fallen are filled again.
  const float front = army.Units()->Head()->Position.Z;
  army.Units()->ForEach([&](ArmyUnit&, Vector3 place) { EXPECT_LE(place.Z, front); });
  Score().TryAddScore(6);
  EXPECT_EQ(count(), 10);
  // No fallen unit may stay behind under the view beside the ten that are counted.
  EXPECT_EQ(army.Host().GetComponentsInChildren<ArmyUnit>(true).size(), 10u);
  Score().TryAddScore(100);
  // The score may grow past _armyMaxSize, but the army shows no more than 12 units.
  EXPECT_EQ(count(), 12);
}

}  // namespace

}  // namespace Zemlo::ArithmeticRun
