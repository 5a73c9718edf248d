#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "game/tutorial/training/TrainingsDataInitializer.h"

namespace Zemlo {

// The training battles of the running tutorial. Everybody shares and changes the same records.
class Trainings {
 public:
  Trainings() = delete;

  // The battles are created when they are first needed.
  static void Initialize(std::shared_ptr<const TrainingsDataInitializer> dataInitializer);

  static const std::vector<std::shared_ptr<TrainingData>>& List();  // empty until Initialize
  static std::shared_ptr<TrainingData> Get(std::int64_t battleId);  // null if it is unknown
  static const BattleData::Fighter* GetFighter(std::int64_t battleId, std::int64_t fighterId);

  // With `addDelayedScore`, the goal counts as reached before the result of the roll is shown.
  static bool AchievedGoal(std::int64_t battleId, bool addDelayedScore = true, bool checkDisplayed = false);
  static bool CanRollAfterGoal(std::int64_t battleId);
  static std::int32_t StepNo(std::int64_t battleId);
  static std::int32_t PlayButtonStepNo(std::int64_t battleId);
};

}  // namespace Zemlo
