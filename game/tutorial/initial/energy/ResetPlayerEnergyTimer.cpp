/*
 * Asks the server for an earlier energy point when a player is stuck without energy in the third
 * training battle. The conditions are tested again at each change of tutorial step, and the
 * request goes out only if all of them hold.
 */
#include "framework/core/FindService.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/battle/BattleActions.h"
#include "game/flow/player/PlayerHandler.h"
#include "game/model/Root.h"
#include "game/tutorial/runner/InitialTutorialBase.h"
#include "game/tutorial/runner/TutorialManager.h"
#include "game/tutorial/training/Trainings.h"

namespace Zemlo {

// New players get their energy in one portion. If it runs out in the third training battle, the server brings the next
// point near.
class ResetPlayerEnergyTimer : public ListeningTo<Component, TutorialStepChangedDataSet> {
 public:
  void OnEvent(TutorialStepChangedDataSet&) override { Refresh(); }

  static void Refresh() {
    if (IsWithoutEnergy() && IsEnergyFar() && IsInThirdTraining()) {
      GameServices::Game()->BattleActions->ResetPlayerEnergyTimer();
    }
  }

 private:
  static constexpr std::int64_t SecondsInMonth = 2592000;
  static constexpr std::int32_t ThirdTraining = 3;

  static bool IsWithoutEnergy() {
    const auto& player = Live().Player;
    // A player who isn't loaded counts as having no energy.
    return !player || player->Energy.Value() <= 0;
  }
  static bool IsEnergyFar() {
    const auto* energy = FindService<PlayerHandler>();
    // Far means at least 30 days ahead, the 2592000 seconds above. Without a handler the answer is
    // no, and nothing is requested.
    return energy != nullptr && energy->NextEnergyTimestamp() >= GameServices::GetCurrentTimestamp() + SecondsInMonth;
  }
  static bool IsInThirdTraining() {
    const auto step = RunningStep();
    // Training battles are looked up by negative id, here -3. Once its goal is achieved, no more
    // energy is requested.
    return std::dynamic_pointer_cast<InitialTutorialBase>(RunningTutorial()) && step &&
           step->BattleNo == ThirdTraining && !Trainings::AchievedGoal(-ThirdTraining);
  }
};

TYPE(ResetPlayerEnergyTimer, Component) {}

}  // namespace Zemlo
