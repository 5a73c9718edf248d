#include <cstdlib>

#include "framework/core/FindService.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/contracts/TutorialPanelType.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/tutorial/runner/TutorialManager.h"
#include "game/tutorial/training/panel/TrainingPanelConfig.h"
#include "game/tutorial/training/panel/TutorialTrainingInfoService.h"

namespace Zemlo {

// The way into a training battle. It can be locked below a level, and closes when the tutorial has finished the battle.
class TrainingSlot : public ListeningTo<Component, Player, TutorialStepChangedDataSet> {
 public:
  void OnEvent(Player&) override { Setup(); }
  void OnEvent(TutorialStepChangedDataSet&) override { Setup(); }

 protected:
  void OnEnable() override {
    if (!_levelLockEnabledSwitch) return;
    ListeningWhileEnabled::OnEnable();
    Setup();
  }
  void OnDisable() override {
    if (!_levelLockEnabledSwitch) return;
    ListeningWhileEnabled::OnDisable();
  }

 private:
  friend struct TrainingSlotType;
  enum class LockState { Open, Locked, Finished };

  void Setup() {
    const Root& root = Live();
    const std::int32_t level = !root.Player ? 1 : root.Player->Level.Value();
    SetStateSafe(_levelLockEnabledSwitch, IsFinished()        ? LockState::Finished
                                          : level < _minLevel ? LockState::Locked
                                                              : LockState::Open);
    SetStateSafe(_trainingNoSwitch, static_cast<int>(std::abs(_trainingId)));
  }

  bool IsFinished() const {
    const auto* trainings = FindService<TutorialTrainingInfoService>();
    return IsAnyTutorialActive() && trainings != nullptr && trainings->CurrentTrainingBattle() > std::abs(_trainingId);
  }

  void EnterBattle() {
    const auto* tutorials = FindService<TutorialManager>();
    const auto initial =
        tutorials == nullptr ? nullptr : std::dynamic_pointer_cast<IInitialTutorial>(tutorials->CurrentTutorial());
    PanelsManager::Show(initial ? initial->BattlePanelType() : TutorialPanelType::TrainingPanel,
                        std::make_shared<TrainingPanelConfig>(_trainingId));
  }

  std::int64_t _trainingId = 0;              // of the TrainingData: -1 to -3
  Ref<MultiSwitch> _levelLockEnabledSwitch;  // takes a LockState
  std::int32_t _minLevel = 0;
  Ref<MultiSwitch> _trainingNoSwitch;
};

TYPE(TrainingSlot, Component) {
  Field("_trainingId", &TrainingSlot::_trainingId);
  Field("_levelLockEnabledSwitch", &TrainingSlot::_levelLockEnabledSwitch).Optional();
  Field("_minLevel", &TrainingSlot::_minLevel);
  Field("_trainingNoSwitch", &TrainingSlot::_trainingNoSwitch).Optional();
  Handler("EnterBattle", &TrainingSlot::EnterBattle);
}

}  // namespace Zemlo
