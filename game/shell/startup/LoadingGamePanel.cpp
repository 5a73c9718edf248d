/*
 * Drives the start-up as one sequence that begins when the screen is enabled and waits in turn for
 * the game, the server choice, the tracking answer, the startup config, the privacy policy and the
 * assets. Callbacks and the server buttons wake it by resolving a promise. Finished steps are
 * reported to LoadingStatus, while step markers go to the performance flow if there is one. The
 * last step logs in or hands over to the social login screen.
 */
#include "game/shell/startup/LoadingGamePanel.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneTree.h"
#include "engine/sound/AudioEmitter.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/core/FindService.h"
#include "framework/diagnostics/perf/MarkersExtensions.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerActions.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/start/GameActions.h"
#include "game/model/Root.h"
#include "game/model/session/Setup.h"
#include "game/shell/contracts/PanelType.h"
#include "game/shell/contracts/configs/PrivacyPolicyPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/performance/GamePerformanceManager.h"
#include "game/shell/startup/AppTracking.h"
#include "game/shell/startup/LoadingStatus.h"

namespace Zemlo {

TYPE(LoadingGamePanel, GamePanel) {
  Field("_serverChoice", &LoadingGamePanel::_serverChoice);
  Field("_loadingSound", &LoadingGamePanel::_loadingSound).Optional();
  Field("_appTracking", &LoadingGamePanel::_appTracking).Optional();
  Field("_status", &LoadingGamePanel::_status);
  Handler("ServerChosen", &LoadingGamePanel::ServerChosen);
}

namespace {

constexpr int FramesBeforeSlowStep = 2;  // lets the screen be drawn first
constexpr bool NotCounted = false;       // for steps that wait for the player

void MarkStartupStep(const std::string& step, bool isCounted = true) {
  if (const auto flow = LoadingGamePanel::StartupFlow()) flow->NextStep(step, isCounted);
}

// A production build gives "prod" for every number. In other builds 2 gives "timeshift", 1 gives
// "dev" and the rest, 0 included, give "prod".
const char* ServerTypeName(int serverType) {
  if (DeviceInfo::IsProdBuild()) return "prod";
  return serverType == 2 ? "timeshift" : serverType == 1 ? "dev" : "prod";
}

// Only an explicit false from the server suppresses the prompt. A setup that is absent, or one in
// which the flag was not sent, counts as a yes.
bool IsPrivacyPromptWanted() {
  const auto& setup = Live().Setup;
  return !setup || !setup->ShowPrivacyPolicyPrompt.IsSent() || setup->ShowPrivacyPolicyPrompt.Value();
}

}  // namespace

std::shared_ptr<PerformanceMonitoring::IFlow> LoadingGamePanel::StartupFlow() {
  return PerformanceMonitoring::GetStartupFlow(FindService<PerformanceMonitoring::IPerformanceMonitor>());
}

void LoadingGamePanel::OnEnable() {
  if (auto* monitor = FindService<GamePerformanceManager>()) monitor->BeginGameLoading();
  // Arms OnDisable, which closes the measurement that was opened on the line above.
  _isMeasurementFinished = false;
  _serverChoice->SetState(0);
  // RunSteps uses the game in its first line, so it is not started without one.
  if (FindService<Gameplay>()) _steps = StartSequence(RunSteps());
  if (_loadingSound) _loadingSound->Play();
}

void LoadingGamePanel::Start() {
  MarkStartupStep("loading_screen");
}

void LoadingGamePanel::OnDisable() {
  StopSequence(_steps);
  // The exchange sets the flag and returns its old value, so the block runs once for each
  // enabling. The flag starts as true, so a disable that no enable came before ends nothing.
  if (!std::exchange(_isMeasurementFinished, true)) {
    if (auto* localData = FindService<LocalDataManager>()) localData->FirstGameLoadingPanel = false;
    if (auto* monitor = FindService<GamePerformanceManager>()) monitor->EndGameLoading();
  }
  if (const auto flow = StartupFlow()) flow->End();
}

Sequence LoadingGamePanel::RunSteps() {
  co_await GameServices::Game()->GameActions->WaitForGameInitialize();
  if (!GameServices::LocalData()) {
    Services::Log()->Error("cannot load the game, local data manager is null");
    co_return;
  }
  _status->Reach(LoadingStage::Initialized);
  co_await ChooseServer();
  co_await WaitForFrames(FramesBeforeSlowStep);

  MarkStartupStep("check_app_tracking_transparency", NotCounted);
  Services::Log()->Info("checking app transparency settings");
  AppTracking* tracking = FindAppTracking();
  if (!tracking) {
    Services::Log()->Error("cannot find app tracking!");
    co_return;
  }
  // The callback holds a copy of this promise, and resolving the copy wakes the wait below. The
  // same pattern is used for the startup config and the privacy policy.
  const Promise<> servicesStarted;
  tracking->ExecuteAfterUserResponse([servicesStarted] { servicesStarted.Resolve(); });
  co_await servicesStarted;
  _status->Reach(LoadingStage::PlatformStarted);

  MarkStartupStep("init_and_continue");
  co_await GetStartupConfig();
  GameServices::LocalData()->FirstGameStartEver->Set(
      false);                            // the server has counted it, even if the game is closed now
  if (Live().IsGameClosed()) co_return;  // the panel manager is about to replace this screen
  _status->Reach(LoadingStage::Configured);
  co_await CheckPrivacyPolicy();
  co_await InstallAssets();
  _status->Reach(LoadingStage::AssetsInstalled);
  StartGame();
}

Sequence LoadingGamePanel::ChooseServer() {
  const LocalDataManager& localData = *GameServices::LocalData();
  // The buttons appear only in a build that is not for production, with no stored token and with
  // ChangeServer set. In all other cases the start-up goes straight on.
  if (DeviceInfo::IsProdBuild() || !localData.Token->Get().empty() || !localData.ChangeServer->Get()) co_return;
  // The member outlives one run of the steps, so a promise that was resolved in an earlier run is
  // replaced before it is waited for.
  _serverChosen = {};
  _serverChoice->SetState(1);
  co_await _serverChosen;
}

// Resolves the promise last, so that the steps go on only after the server type is stored and the
// network settings are reset. Clearing ChangeServer keeps the question from being asked again at
// the next start.
void LoadingGamePanel::ServerChosen(int serverType) {
  const LocalDataManager& localData = *GameServices::LocalData();
  _serverChoice->SetState(0);
  localData.ServerType->Set(ServerTypeName(serverType));
  localData.ChangeServer->Set(false);
  GameServices::Game()->GameActions->ResetNetworkSettings();
  _serverChosen.Resolve();
}

// Keeps the first match in _appTracking, so that the remaining roots and later calls search no
// further. The result is null if no root contains the component.
AppTracking* LoadingGamePanel::FindAppTracking() {
  for (const auto& root : SceneTree::Roots()) {
    if (!_appTracking) _appTracking = root->GetComponentInChildren<AppTracking>();
  }
  return _appTracking.Get();
}

Sequence LoadingGamePanel::GetStartupConfig() {
  MarkStartupStep("get_startup_config");
  Services::Log()->Info("getting startup game config");
  const Promise<> finished;
  // The callback ignores its bool, so the steps go on whatever the request reports.
  GameServices::Game()->GameActions->GetStartupConfig([finished](bool) { finished.Resolve(); });
  co_await finished;
}

Sequence LoadingGamePanel::CheckPrivacyPolicy() {
  MarkStartupStep("check_privacy_policy", NotCounted);
  Services::Log()->Info("checking privacy policy settings");
  const auto isAccepted = GameServices::LocalData()->PrivacyPolicyAccepted;
  if (isAccepted->Get()) co_return;
  if (IsPrivacyPromptWanted()) {
    const Promise<> accepted;
    PanelsManager::Show(PanelType::PrivacyPolicy,
                        std::make_shared<PrivacyPolicyPanelConfig>([accepted] { accepted.Resolve(); }));
    co_await accepted;
  }
  // This is also reached when no prompt is wanted, so the next start returns at the check above.
  // If the steps are cancelled while the panel is open, nothing is stored and the player is asked
  // again.
  isAccepted->Set(true);
}

Sequence LoadingGamePanel::InstallAssets() {
  MarkStartupStep("install_assets");
  Services::Log()->Info("installing assets");
  co_await WaitForFrames(FramesBeforeSlowStep);
  // Without an assets loader the step counts as done at once.
  if (auto* assets = FindService<AssetsLoader>()) co_await assets->Install();
}

void LoadingGamePanel::StartGame() {
  MarkStartupStep("start_game");
  Services::Log()->Info("starting the game");
  LocalDataManager& localData = *GameServices::LocalData();
  const Gameplay& gameplay = *GameServices::Game();
  // The player or the game may have moved on during the waits above. A login through a social
  // network that is already under way must not be joined by a second one.
  if (Live().IsGameClosed() || gameplay.PlayerActions->IsLoggingBySocials()) return;
  // A stored token leads straight to the login. Without one the social login screen takes over,
  // and Start() is not called from here.
  if (localData.Token->Get().empty()) {
    MarkStartupStep("choose_social_login", NotCounted);
    // In a build without that screen everybody plays as a guest.
    if (PanelsManager::Show(PanelType::SocialLogin)) return;
  }
  gameplay.GameActions->Start();
}

}  // namespace Zemlo
