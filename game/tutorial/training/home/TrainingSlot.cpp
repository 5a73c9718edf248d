/*
 * Shows whether a training battle is open, locked by level or finished, and opens its panel. The
 * state is worked out from the player's level and the tutorial's current battle, and again when
 * either of them reports a change. Entering passes only the training's id to the panel, which the
 * running tutorial may choose.
 */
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
class TrainingSlot : public RefreshedOn<Component, Player, TutorialStepChangedDataSet> {
  friend struct TrainingSlotType;
  // The values are the states of the lock switch, so their order has to match it.
  enum class LockState { Open, Locked, Finished };

  void Refresh() override {
    if (!_levelLockEnabledSwitch) return;
    const auto& player = Live().Player;
    // Without player data, the level counts as 1.
    const std::int32_t level = player ? player->Level.Value() : 1;
    // Finished is tested first, so a finished battle does not show as locked, whatever the level.
    // With a minimum of 5, level 4 is locked and level 5 is open.
    SetStateSafe(_levelLockEnabledSwitch, IsFinished()        ? LockState::Finished
                                          : level < _minLevel ? LockState::Locked
                                                              : LockState::Open);
    // Ids are negative, while the switch counts upwards: -2 selects state 2.
    SetStateSafe(_trainingNoSwitch, static_cast<int>(std::abs(_trainingId)));
  }

  // While battle 2 is current, the slot of -1 is finished (2 > 1) and that of -2 is not (2 > 2
  // fails). Without an active tutorial, no slot is finished.
  bool IsFinished() const { return IsAnyTutorialActive() && CurrentTrainingBattle() > std::abs(_trainingId); }

  void EnterBattle() {
    // Null if no tutorial runs or it is of another kind; the general training panel is used then.
    const auto initial = std::dynamic_pointer_cast<IInitialTutorial>(RunningTutorial());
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
