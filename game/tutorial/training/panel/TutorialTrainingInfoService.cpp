/*
 * Maps the running tutorial's step to a training battle and answers questions about crits and
 * opponents for that battle. The service looks the step up in a table passed to Initialize; the
 * free CurrentTrainingBattle finds the service and gives other code the same answer. Crit
 * questions go to the running tutorial itself, if it implements ITrainingCrits. Two small
 * components at the end turn these answers into switch states.
 */
#include "game/tutorial/training/panel/TutorialTrainingInfoService.h"

#include <cstdlib>

#include "framework/core/FindService.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/battle/crit/panels/CritAttackPanelBase.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/tutorial/runner/TutorialManager.h"
#include "game/tutorial/training/ITrainingCrits.h"
#include "game/tutorial/training/Trainings.h"

namespace Zemlo {

TYPE(TutorialTrainingInfoService, Component) {}

void TutorialTrainingInfoService::Awake() {
  // Without initialized services there is nowhere to register.
  if (!Services::Initialized()) return;
  // Registered under both types, so callers can look it up as the concrete service or through the
  // interface.
  Services::Core()->AddSceneService<TutorialTrainingInfoService>(this);
  Services::Core()->AddSceneService<ICritTrainings>(this);
}

void TutorialTrainingInfoService::Initialize(std::vector<std::int32_t> trainingBattlesStepBounds) {
  _trainingBattlesStepBounds = std::move(trainingBattlesStepBounds);
}

std::int32_t TutorialTrainingInfoService::GetTrainingNo(std::int32_t stepIndex) const {
  // Index 0 counts as outside, like a negative or too large one. With the table {1, 1, 2}, step 2
  // gives 2, while steps 0 and 3 give 0.
  const bool isInside = stepIndex > 0 && stepIndex < std::ssize(_trainingBattlesStepBounds);
  return isInside ? _trainingBattlesStepBounds[static_cast<std::size_t>(stepIndex)] : 0;
}

std::int32_t TutorialTrainingInfoService::CurrentTrainingBattle() const {
  const auto* tutorials = FindService<TutorialManager>();
  return tutorials == nullptr ? 0 : GetTrainingNo(tutorials->CurrentStepIndex());
}

namespace {

ITrainingCrits* FindCrits() {
  // Null both without a tutorial and with one that does not implement the interface, so callers
  // test the result.
  return dynamic_cast<ITrainingCrits*>(RunningTutorial().get());
}
}  // namespace

std::int32_t CurrentTrainingBattle() {
  const auto* trainings = FindService<TutorialTrainingInfoService>();
  return trainings == nullptr ? 0 : trainings->CurrentTrainingBattle();
}

std::int32_t TutorialTrainingInfoService::GetCritViewNo(std::int32_t trainingNo, std::int32_t rollNo,
                                                        const Halvik::PanelType& panel) const {
  const ITrainingCrits* crits = FindCrits();
  return crits == nullptr ? 0 : crits->GetCritViewNo(trainingNo, rollNo, panel);
}

std::vector<ICritTrainings::Fighter> TutorialTrainingInfoService::GetFighters(std::int64_t battleId) const {
  const auto battle = Trainings::Get(battleId);
  std::vector<Fighter> opponents;
  // Keeps the order of the ranking and leaves the player out. An unknown battle gives an empty
  // list.
  for (const BattleData::Fighter& fighter : battle ? battle->GetCurrentRanking() : BattleData::Fighters()) {
    if (fighter.Id != MyPlayerId()) opponents.push_back({fighter.Id, fighter.Name});
  }
  return opponents;
}

// A switch with the number of the tutorial's current training battle.
class TutorialTrainingNoSwitch : public RefreshedOn<Component, TutorialStepChangedDataSet> {
  friend struct TutorialTrainingNoSwitchType;

  // With no current training battle the switch goes to state 0.
  void Refresh() override { _trainingNoSwitch->SetState(CurrentTrainingBattle()); }

  Ref<MultiSwitch> _trainingNoSwitch;
};

TYPE(TutorialTrainingNoSwitch, Component) {
  Field("_trainingNoSwitch", &TutorialTrainingNoSwitch::_trainingNoSwitch);
}

// 1 if the player's side has the ball in the current training battle. A critical hit can take it over.
class TrainingBallEnabled : public Component {
 protected:
  void OnEnable() override {
    // The manager may not exist, here or when the component is disabled, so both places check
    // before they use the event.
    if (PanelsManager* panels = PanelsManager::Instance()) {
      panels->PanelClosedEvent().Subscribe(this, &TrainingBallEnabled::OnPanelClosed);
    }
    Refresh();
  }
  void OnDisable() override {
    if (PanelsManager* panels = PanelsManager::Instance()) {
      panels->PanelClosedEvent().Unsubscribe(this, &TrainingBallEnabled::OnPanelClosed);
    }
  }

 private:
  friend struct TrainingBallEnabledType;

  void OnPanelClosed(GamePanelBase& panel) {
    // Closing a crit attack panel is the moment when the ball may have changed sides; other panels
    // do not matter.
    if (dynamic_cast<CritAttackPanelBase*>(&panel) != nullptr) Refresh();
  }

  void Refresh() {
    const ITrainingCrits* crits = FindCrits();
    // Leaves the switch in its last state when the tutorial cannot answer.
    if (crits == nullptr) return;
    const std::int32_t battle = CurrentTrainingBattle();
    // In battle 1 the switch is on without asking. For later ones the data is looked up under the
    // negative number: battle 2 reads the step of id -2.
    _switch->SetState(battle == 1 || crits->HasPlayerBall(battle, Trainings::PlayButtonStepNo(-battle)));
  }

  Ref<MultiSwitch> _switch;
};

TYPE(TrainingBallEnabled, Component) {
  Field("_switch", &TrainingBallEnabled::_switch);
}

}  // namespace Zemlo
