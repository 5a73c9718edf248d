/*
 * Decides whether a training roll may start, sends it, and keeps the tutorial's input blocked
 * while the answer is due. Run asks CanPlay first, then blocks input if the running step wants
 * that, and sends the roll with its step number. Input is released on an answer, on an error, when
 * nothing was sent, or when the button is disabled.
 */
#include "game/tutorial/training/panel/TrainingPlayButton.h"

#include <cstdlib>

#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"
#include "framework/ui/panels/PlayClock.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/battle/BattleActions.h"
#include "game/shell/contracts/configs/ShopPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/GameSettingsAccess.h"
#include "game/tutorial/initial/TutorialRoot.h"
#include "game/tutorial/runner/TutorialManager.h"
#include "game/tutorial/runner/targets/TutorialTag.h"
#include "game/tutorial/training/Trainings.h"
#include "game/tutorial/training/panel/TutorialTrainingInfoService.h"

namespace Zemlo {

TYPE(TrainingPlayButton, PlayButton) {
  Event("_onRollSuccessEvent", &TrainingPlayButton::_onRollSuccessEvent);
  Field("_isAutoHoldFeatureEnabled", &TrainingPlayButton::_isAutoHoldFeatureEnabled);
  Handler("DisableAutoRoll", &TrainingPlayButton::DisableAutoRoll);
}

namespace {

constexpr std::string_view LimitedTutorial = "Initial_WV";  // the server can limit its rolls

// The limit is the last step allowed: with 5, step 5 passes and step 6 does not. A missing limit,
// or one of 0 or less, allows every step.
bool IsBeyondLimit(std::int32_t stepNo) {
  const auto tutorial = RunningTutorial();
  const auto limit = TutorialRoot::TutorialBattleMaxSteps();
  return tutorial && tutorial->Type() == LimitedTutorial && limit && limit->Value() > 0 && limit->Value() < stepNo;
}

}  // namespace

void TrainingPlayButton::Setup(std::int64_t battleId) {
  PlayButton::Setup(battleId, 0);
  if (auto* tag = Host().GetComponent<TutorialTag>()) tag->SetupTag(std::to_string(battleId));
  // Lets the energy popup appear once more after each setup.
  _energyInfoDisplayed = false;
}

std::shared_ptr<TrainingData> TrainingPlayButton::Data() const {
  return BattleId ? Trainings::Get(*BattleId) : nullptr;
}

bool TrainingPlayButton::IsOver() const {
  return BattleId && Trainings::AchievedGoal(*BattleId) && !Trainings::CanRollAfterGoal(*BattleId);
}

void TrainingPlayButton::OnEnable() {
  PlayButton::OnEnable();
  // Auto roll starts with the second training battle. This is read when the button is enabled, not
  // on later step changes.
  _isAutoHoldFeatureEnabled = IsSettingOn(&StaticGameSettings::TutorialAutoRollEnabled) && CurrentTrainingBattle() > 1;
}

void TrainingPlayButton::OnDisable() {
  // The answer may come too late for a disabled button, and the tutorial's blocker must not stay
  // on.
  BlockInput(false);
  PlayButton::OnDisable();
}

// More than a query: a refusal can end auto mode and open the energy popup or the shop.
bool TrainingPlayButton::CanPlay() {
  if (!CanRun() || !BattleId) return false;
  const Root& root = Live();
  const std::int64_t energy = root.Player ? root.Player->Energy.Value() : 0;
  // A roll needs as much energy as its multiplier: at 3, an energy of 2 is refused. Without a
  // player the energy counts as 0.
  if (energy < Multiplier()) {
    EndAutoMode();
    ShowEnergyInfo();
    return false;
  }
  // Reaching the goal ends auto mode even where single rolls may go on; IsOver then stops those
  // too if they are not allowed.
  if (Trainings::AchievedGoal(*BattleId)) EndAutoMode();
  if (IsOver()) return false;
  const auto step = RunningStep();
  if (step && step->BlockInputOnStartRolling && PlayClock::IsCovered(*this)) {
    EndAutoMode();
    return false;
  }
  return !IsBeyondLimit(Trainings::StepNo(*BattleId));
}

void TrainingPlayButton::ShowEnergyInfo() {
  const auto step = RunningStep();
  // The flag is set just when the step asks for the popup. If it was tried before or cannot be
  // shown, the shop opens instead, scrolled to the energy.
  if (step && step->ShowEnergyInfo && !std::exchange(_energyInfoDisplayed, true) &&
      PanelsManager::Show(PanelType::EnergyRefillInfoPopup)) {
    return;
  }
  const auto shop = std::make_shared<ShopPanelConfig>();
  shop->SetScrollTo<ScrollToEnergyElement>();
  PanelsManager::Show(PanelType::Shop, shop);
}

bool TrainingPlayButton::Run() {
  if (FindService<TutorialManager>() == nullptr || !CanPlay()) return false;
  const auto step = RunningStep();
  // Blocked before sending, so that no input slips in between the request and its answer.
  if (step && step->BlockInputOnStartRolling) BlockInput(true);
  const auto tutorial = RunningTutorial();
  const bool isSent = StartRoll([&](Answered onAnswered, Done onError) {
    // The request takes the positive training number, while the local lookup keeps the id as it
    // is. A version of -1 means that no tutorial is running.
    return GameServices::Game()->BattleActions->TrainingRollDices(
        Multiplier(), static_cast<std::int32_t>(std::abs(*BattleId)), Trainings::StepNo(*BattleId), IsAutoMode(),
        tutorial ? tutorial->Version() : -1, std::move(onAnswered), std::move(onError));
  });
  if (!isSent) BlockInput(false);
  return isSent;
}

void TrainingPlayButton::OnRollAnswered() {
  _onRollSuccessEvent.Invoke();
  BlockInput(false);
}

void TrainingPlayButton::OnRollError() {
  PlayButton::OnRollError();
  BlockInput(false);
}

void TrainingPlayButton::BlockInput(bool isBlocked) {
  // The manager hears about changes only, so the several paths that release input may overlap.
  if (std::exchange(_isInputBlocked, isBlocked) == isBlocked) return;
  if (auto* tutorials = FindService<TutorialManager>()) tutorials->ChangeRollBlockerState(isBlocked);
}

bool TrainingPlayButton::IsLevelUp(const BattleMove& move) const {
  const auto data = Data();
  // A training battle can also mark a step of its own as the level-up.
  return PlayButton::IsLevelUp(move) || (data && data->LevelUpStepNo == data->StepNo);
}

}  // namespace Zemlo
