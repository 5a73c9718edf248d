/*
 * Keeps one global list of training battles and answers questions about them by id. Initialize
 * stores only the recipe; the first access to the list builds the records, which are then shared
 * by pointer, so a change made by one holder is seen by the others. Queries for an unknown id give
 * a neutral answer instead of failing.
 */
#include "game/tutorial/training/Trainings.h"

#include <algorithm>

namespace Zemlo {

namespace {

struct TrainingsState {
  std::shared_ptr<const TrainingsDataInitializer> DataInitializer;
  std::vector<std::shared_ptr<TrainingData>> List;
};

TrainingsState& State() {
  static TrainingsState state;
  return state;
}

}  // namespace

void Trainings::Initialize(std::shared_ptr<const TrainingsDataInitializer> dataInitializer) {
  // Drops the old list as well. Whoever still holds an old record keeps it alive, but it is no
  // longer found here.
  State() = {std::move(dataInitializer), {}};
}

const std::vector<std::shared_ptr<TrainingData>>& Trainings::List() {
  TrainingsState& state = State();
  // A filled list is not built again, since that would shuffle the fighters anew and lose the
  // progress.
  if (state.List.empty() && state.DataInitializer) {
    for (TrainingData& training : state.DataInitializer->GetData()) {
      state.List.push_back(std::make_shared<TrainingData>(std::move(training)));
    }
  }
  return state.List;
}

std::shared_ptr<TrainingData> Trainings::Get(std::int64_t battleId) {
  const auto found = std::ranges::find(List(), battleId, &TrainingData::Id);
  return found == List().end() ? nullptr : *found;
}

// The pointer leads into the shared record, so it must not be kept across Initialize or a change
// to the teams.
const BattleData::Fighter* Trainings::GetFighter(std::int64_t battleId, std::int64_t fighterId) {
  const auto training = Get(battleId);
  return training ? training->FindFighter(fighterId) : nullptr;
}

bool Trainings::AchievedGoal(std::int64_t battleId, bool addDelayedScore, bool checkDisplayed) {
  const auto training = Get(battleId);
  if (!training || !training->Goal) return false;
  const std::int64_t score = checkDisplayed ? training->DisplayedScore : training->CurrentScore();
  // With a goal of 200, a score of 180 and 30 delayed points, the goal is reached (210), but not
  // without the delayed points.
  return score + (addDelayedScore ? training->DelayedScore : 0) >= training->Goal->Points;
}

bool Trainings::CanRollAfterGoal(std::int64_t battleId) {
  const auto training = Get(battleId);
  // Only a known battle with a goal can forbid further rolls.
  return !training || !training->Goal || training->CanRollAfterGoal;
}

std::int32_t Trainings::StepNo(std::int64_t battleId) {
  const auto training = Get(battleId);
  return training ? training->StepNo : 0;
}

std::int32_t Trainings::PlayButtonStepNo(std::int64_t battleId) {
  const auto training = Get(battleId);
  return training ? training->PlayButtonStepNo : 0;
}

}  // namespace Zemlo
