/*
 * Picks the first-start tutorial to create, depending on whether the player starts without a
 * guild, and answers questions about training battles from what Trainings knows of their ids.
 */
#include "game/tutorial/runner/TutorialManager.h"

#include "game/tutorial/product/DadedoDedavadErizuded_UdivuzeVidiv.h"
#include "game/tutorial/product/ZeroraZuduvezEzavediz.h"
#include "game/tutorial/training/Trainings.h"

namespace Wavecrest {

// Creates the first-start tutorial and answers for its training battles.
class TutorialManager : public Zemlo::TutorialManager {
 public:
  std::optional<std::int32_t> PlayButtonStepNo(std::int64_t trainingBattleId) const override {
    const auto training = Trainings::Get(trainingBattleId);
    // An id that is no training battle gives an empty result instead of a step number.
    return training ? std::optional(training->PlayButtonStepNo) : std::nullopt;
  }

  std::shared_ptr<Zemlo::IInitialTutorial> CreateInitialTutorial(bool withoutGuild) override {
    if (withoutGuild) return std::make_shared<Zemlo::DadedoDedavadErizuded_UdivuzeVidiv>();
    return std::make_shared<Zemlo::ZeroraZuduvezEzavediz>();
  }

  bool IsEnergyTrainingPending() const override {
    // Get is asked first, so an unknown training is not taken for one whose goal is still open.
    return IsAnyTutorialActive() && Trainings::Get(EnergyTraining) && !Trainings::AchievedGoal(EnergyTraining);
  }

 private:
  static constexpr std::int64_t EnergyTraining = -3;
};

TYPE(TutorialManager, Zemlo::TutorialManager) {}

}  // namespace Wavecrest
