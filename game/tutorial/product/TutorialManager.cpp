#include "game/tutorial/runner/TutorialManager.h"

#include "game/tutorial/training/Trainings.h"

namespace Wavecrest {

// Answers for the training battles of the first-start tutorial.
class TutorialManager : public Zemlo::TutorialManager {
 public:
  std::optional<std::int32_t> PlayButtonStepNo(std::int64_t trainingBattleId) const override {
    const auto training = Trainings::Get(trainingBattleId);
    return training ? std::optional(training->PlayButtonStepNo) : std::nullopt;
  }

  bool IsEnergyTrainingPending() const override {
    return IsAnyTutorialActive() && Trainings::Get(EnergyTraining) && !Trainings::AchievedGoal(EnergyTraining);
  }

 private:
  static constexpr std::int64_t EnergyTraining = -3;
};

TYPE(TutorialManager, Zemlo::TutorialManager) {}

}  // namespace Wavecrest
