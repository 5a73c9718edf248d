/*
 * Turns the loading panel's Reach() calls, the game's state events and network errors into either
 * a progress bar or a refusal text. The stage only moves forward until the component is enabled
 * again. Every change of view goes through Show(), which also stops a pending automatic retry. A
 * refusal that can be retried restarts the game after a delay, unless the player presses the
 * button or a state event changes the view first.
 */
#include "game/shell/startup/LoadingStatus.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/progress/InertProgressBarBase.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/StaticData.h"
#include "game/config/texts/ClientStrings.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/flow/Gameplay.h"
#include "game/flow/start/GameActions.h"
#include "game/shell/contracts/PanelType.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/startup/ConnectionErrors.h"

namespace Zemlo {

TYPE(LoadingStatus, Component) {
  Field("_switch", &LoadingStatus::_switch);
  Field("_progress", &LoadingStatus::_progress);
  Field("_refusal", &LoadingStatus::_refusal);
  Field("_retryButton", &LoadingStatus::_retryButton);
  Field("_retrySeconds", &LoadingStatus::_retrySeconds);
  Handler("Retry", &LoadingStatus::Retry);
}

namespace {

// The stages count from 0 to 7, so Began gives (0 + 1) / (7 + 1) = 0.125, Configured gives 0.5 and
// LoggedIn gives 1. LoggedIn has to stay the last stage, or the bar would go past its end.
float ProgressAt(LoadingStage stage) {
  return (static_cast<float>(stage) + 1) / (static_cast<float>(LoadingStage::LoggedIn) + 1);
}

// False while the start-up waits for the server or for the player.
bool IsStartupStalled() {
  const PanelsManager* panels = PanelsManager::Instance();
  const GamePanelBase* top = panels ? panels->GetCurrentPanel() : nullptr;
  return top && top->Type() == PanelType::Loading && GameServices::Game()->RequestsInProgressCount() == 0;
}

}  // namespace

void LoadingStatus::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  _stage = LoadingStage::Began;
  _isLoggedIn = false;
  // Set directly, because Reach() ignores a stage that is not later than the current one.
  _progress->ForceSetValue(ProgressAt(_stage));
  Show(State::Loading);
}

void LoadingStatus::Reach(LoadingStage stage) {
  if (stage <= _stage) return;
  _stage = stage;
  _progress->SetValue(ProgressAt(stage));
}

void LoadingStatus::OnEvent(GameStateEventData& event) {
  if (event.Is<GameStateStaticDataDownloaded>()) Reach(LoadingStage::StaticDataDownloaded);
  // The start-up goes on by itself as soon as there is space.
  if (event.Is<GameStateDiskIsFull>()) ShowReason(GameServices::Localization()->Translate("I_DISK_IS_FULL"), false);
  if (event.Is<GameStatePlayerCreated>()) {
    Reach(LoadingStage::PlayerCreated);
    Show(State::Loading);
  }
  // From here until the next login a server error can refuse the start-up again.
  if (event.Is<GameStateSoftReloadStarted>()) _isLoggedIn = false;
  if (event.Is<GameStatePlayerLoggedIn>()) {
    _isLoggedIn = true;
    Reach(LoadingStage::LoggedIn);
    Show(State::Loading);
  }
  if (event.Is<GameStateCritical>()) ShowRefusal(GameServices::Localization()->Translate("T_SOMETHING_WENT_WRONG"));
}

void LoadingStatus::OnEvent(ErrorEventData& error) {
  const PanelsManager* panels = PanelsManager::Instance();
  const auto* top = panels == nullptr ? nullptr : panels->GetCurrentPanel();
  // With no panel on top the screen does not count as covered, and the refusal is shown.
  const bool isCovered = top != nullptr && top->Type() != PanelType::Loading;  // by the sign-in screen
  if (IsConnectionError(error) || isCovered || _isLoggedIn) return;
  ShowRefusal(GameServices::StaticData()->ClientStrings->ReplaceTags(error.Message));
}

void LoadingStatus::Show(State state) {
  StopSequence(_retrying);
  _switch->SetState(state);
}

void LoadingStatus::ShowReason(const std::string& reason, bool canRetry) {
  _refusal->SetText(reason);
  _retryButton->SetActive(canRetry);
  Show(State::Refused);
}

void LoadingStatus::ShowRefusal(const std::string& reason) {
  ShowReason(reason, true);
  // Started after ShowReason, whose call of Show() stops whatever _retrying holds.
  _retrying = StartSequence(RetryWhenStalled());
}

// Waits at least one full delay and then checks once per delay. With 10 seconds, a start-up that
// stalls after 12 is retried at 20.
Sequence LoadingStatus::RetryWhenStalled() {
  do {
    co_await RealSeconds(_retrySeconds);
  } while (!IsStartupStalled());
  Retry();
}

void LoadingStatus::Retry() {
  Show(State::Loading);
  GameServices::Game()->GameActions->Restart();
}

}  // namespace Zemlo
