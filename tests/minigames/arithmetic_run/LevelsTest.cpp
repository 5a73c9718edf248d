/*
 * Lets a simple autopilot play the shipped levels to their end and expects a victory in each.
 * Before a frame, Steer looks at the obstacles just ahead and sets the input; the frame then moves
 * the game on. The test takes its level name as parameter, so a level that can't be won fails by
 * its own name.
 */
#include "minigames/arithmetic_run/model/Numbers.h"
#include "tests/minigames/arithmetic_run/RunTest.h"

namespace Zemlo::ArithmeticRun {

namespace {

// Plays the levels that the game ships.
class ShippedLevels : public RunTest, public testing::WithParamInterface<const char*> {
 protected:
  // Steers to the better side of the next gate, to weapons, and around what hurts.
  void Steer() {
    // The first obstacle in list order that matters within 17 units decides the steering, and the
    // rest are ignored for this frame.
    constexpr float Foresight = 17;
    const float distance = Player().LevelPosition().Y;
    for (const auto& obstacle : Run().Data()->Data()->Level()->Obstacles()) {
      const Vector2 position = obstacle->LevelPosition();
      if (position.Y < distance || position.Y > distance + Foresight) continue;
      if (const auto* gate = dynamic_cast<const ArithmeticGate*>(obstacle.get())) {
        // With a score of 10, +5 gives 15 and x2 gives 20, so it steers to the doubling side. A
        // tie goes left.
        Input().SetInputPosition(ScoreAfter(*gate->Operations()[0]) >= ScoreAfter(*gate->Operations()[1]) ? 0.25f
                                                                                                          : 0.75f);
        return;
      }
      if (dynamic_cast<const WeaponPickup*>(obstacle.get()) != nullptr) {
        Input().SetInputPosition(position.X);
        return;
      }
      const bool isAvoidable = dynamic_cast<const DamageOverTimeField*>(obstacle.get()) != nullptr ||
                               obstacle->StaticId() == 5 || obstacle->StaticId() == 6;
      if (!isAvoidable) continue;
      Input().SetInputPosition(position.X > 0.5f ? 0.2f : 0.8f);
      return;
    }
  }
  double ScoreAfter(const IArithmeticGateOperation& operation) {
    const double score = Player().Score();
    switch (operation.OperationType()) {
      case ArithmeticGateOperationType::Addition:
        return score + operation.Value();
      case ArithmeticGateOperationType::Multiplication:
        return score * operation.Value();
      case ArithmeticGateOperationType::Division:
        return score / operation.Value();
      default:
        return score;
    }
  }
};

TEST_P(ShippedLevels, CanBeWon) {
  // A fixed seed makes a failed run repeatable.
  LevelRandom().Seed(1);
  const auto level = Resources::Load<StaticLevel>(std::string("run/levels/") + GetParam());
  ASSERT_EQ(PrepareLevel(level, level->Id()), "");
  Start();
  std::string log;
  // Stops after 5400 frames, so a level that never ends fails with its log instead of hanging.
  for (int step = 0; step < 60 * 90 && Results.empty(); ++step) {
    Steer();
    Frame();
    if (step % 60 == 0)
      log += Format("{0}:{1}({2}) ", Truncate(Player().LevelPosition().Y), Player().Score(), Player().WeaponId());
  }
  EXPECT_EQ(Results, std::vector{LevelResult::Victory}) << log;
}

INSTANTIATE_TEST_SUITE_P(Run, ShippedLevels,
                         testing::Values("Meadow", "Crossing", "Narrows", "Frost", "Lanterns", "Stadium"));

}  // namespace

}  // namespace Zemlo::ArithmeticRun
