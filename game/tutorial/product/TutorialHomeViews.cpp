#include <optional>

#include "framework/core/FindService.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/home/battles/BattleSlots.h"
#include "game/shell/panels/GamePanel.h"
#include "game/tutorial/runner/TutorialManager.h"

namespace Zemlo {

// The home screen of a new player without a guild, between the training battles.
class HomePanelTutorialWithoutGuild : public GamePanel {};

TYPE(HomePanelTutorialWithoutGuild, GamePanel) {}

// Keeps battles off the home screen until the tutorial has explained the first rolls.
class TutorialFinishedBattleSlotsEnabledRequirement
    : public ListeningTo<BattleSlotsRequirement, TutorialStepChangedDataSet, TutorialStoppedEventData> {
 public:
  bool IsMet(const std::vector<std::shared_ptr<Battle>>& /*battles*/) const override {
    return _previousStep.value_or(0) <= LastIntroductoryStep &&
           _currentStep.value_or(LastIntroductoryStep + 1) > LastIntroductoryStep;
  }

  void OnEvent(TutorialStepChangedDataSet&) override {
    const auto* tutorials = FindService<TutorialManager>();
    _previousStep = _currentStep;
    _currentStep = tutorials == nullptr ? std::nullopt : std::optional(tutorials->GetCurrentStepNo());
  }
  void OnEvent(TutorialStoppedEventData&) override { _previousStep = _currentStep = std::nullopt; }

 private:
  static constexpr std::int32_t LastIntroductoryStep = 13;

  std::optional<std::int32_t> _previousStep;  // as counted for the server
  std::optional<std::int32_t> _currentStep;
};

TYPE(TutorialFinishedBattleSlotsEnabledRequirement, BattleSlotsRequirement) {}

}  // namespace Zemlo
