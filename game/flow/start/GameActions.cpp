/*
 * Runs the startup as a chain of promises, one attempt at a time. Begin creates the Run that the
 * steps are bound to, so dropping it cancels whatever is pending. Start loads the static data and
 * then logs in, CreateOrLoginPlayer goes straight to the login, and BackgroundRestore reloads
 * without one. An attempt ends in one of two ways: its last step takes `_run` and calls the
 * callback, or EndEarly drops it and rejects the login promise. The other actions are independent
 * of the attempt.
 */
#include "game/flow/start/GameActions.h"

#include "framework/core/ICallDelayer.h"
#include "framework/core/InputBlock.h"
#include "framework/core/ServiceLocator.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/Game.h"
#include "game/flow/GameStates.h"
#include "game/flow/player/PlayerActions.h"
#include "game/flow/start/PlatformServices.h"
#include "game/flow/start/ServerActions.h"
#include "game/net/PlayerRequests.h"
#include "game/net/StartRequests.h"

namespace Zemlo {

namespace {
constexpr std::int32_t FramesBeforeLogin = 2;  // lets views show the startup progress
}

Promise<> GameActions::WaitForGameInitialize() const {
  return Game.AfterInitialized();
}

void GameActions::GetStartupConfig(Finished onFinished) {
  AttachCallback(SendRequest<Messages::StartupConfigMessage>(), std::move(onFinished));
}

// Startup.

const GameActions::Run* GameActions::Begin(std::shared_ptr<IEventData> customFinishEvent, Done onFinish) {
  // An attempt still in progress must end first, so that its promise is rejected and its steps
  // cannot act on the new `_run`.
  Abandon();
  _run = std::make_unique<Run>();
  _run->CustomFinishEvent = std::move(customFinishEvent);
  _run->OnFinish = std::move(onFinish);
  return _run.get();
}

Promise<> GameActions::Start(std::shared_ptr<IEventData> customFinishEvent, Done onFinish) {
  const Run* run = Begin(std::move(customFinishEvent), std::move(onFinish));
  // Copied because the run may be gone by the time the caller uses the promise.
  const Promise<> loginStarted = run->LoginStarted;
  WaitForGameInitialize()
      .Then(run, [this] { return PreloadStaticData(); })
      .Then(run,
            [this] {
              PreloadAssets();
              BeginLogin();
            })
      .Catch(run, [this](const std::exception_ptr& error) { OnFailure(error); });
  return loginStarted;
}

Promise<> GameActions::CreateOrLoginPlayer(std::shared_ptr<IEventData> customFinishEvent, Done onFinish) {
  const Promise<> loginStarted = Begin(std::move(customFinishEvent), std::move(onFinish))->LoginStarted;
  BeginLogin();
  return loginStarted;
}

void GameActions::StartBySocials() {
  // Comes before the flag is set. Otherwise Start would find the old run, and EndEarly, seeing the
  // flag, would report this sign-in as finished before it began.
  Abandon();
  Gameplay.LoggingBySocials = true;  // the event arrives a frame later, and the start may have failed by then
  EnterGameState<GameStateSocialLoggingStarted>();
  // Success is reported by this callback, an early end by EndEarly.
  Start({}, [] { EnterGameState<GameStateSocialLoggingFinished>(); });
}

Promise<> GameActions::PreloadStaticData() {
  // Also works outside a startup; the steps are then bound to this object instead of a run.
  const Tracked* run = _run ? static_cast<const Tracked*>(_run.get()) : this;
  ServerActions& server = *Gameplay.ServerActions;
  // The installed data is loaded first, as DownloadStaticData compares its timestamp with the
  // server's.
  return Game.DataProvider->StaticData->LoadAsync().Then(run, [&server] { return server.Ping(); }).Then(run, [&server] {
    return server.DownloadStaticData();
  });
}

void GameActions::PreloadAssets() const {
  auto* assets = Services::Core()->TryGetService<IStartAssets>();
  if (!assets) return;
  assets->Preload();
  // Reads a game setting, so the static data must be loaded by now.
  assets->ForceWebRequestKind(Game.DataProvider->StaticData->GameSettings->AssetsApiType.Value());
}

void GameActions::BeginLogin() {
  const Run* run = _run.get();
  const Promise<> loginStarted = run->LoginStarted;
  // The same promise informs the caller and sets off the login below, two frames from now.
  Services::Core()->CallDelayer->TryToDelayCallFrames(FramesBeforeLogin, [loginStarted] { loginStarted.Resolve(); });
  loginStarted
      .Then(run, [this] { return Gameplay.PlayerActions->CreateOrLoginPlayer(_run.get(), _run->CustomFinishEvent); })
      .Then(run,
            [this] {
              // Cleared before the callback, which can then begin another startup without this one
              // being treated as cancelled. `ended` keeps the run alive meanwhile.
              const auto ended = std::exchange(_run, nullptr);
              if (ended->OnFinish) ended->OnFinish();
            })
      .Catch(run, [this](const std::exception_ptr& error) { OnFailure(error); });
}

void GameActions::BackgroundRestore(std::shared_ptr<IEventData> customFinishEvent, Done onFinish) {
  // No login step follows, so LoginStarted is never resolved here.
  const Run* run = Begin(std::move(customFinishEvent), std::move(onFinish));
  ServerActions& server = *Gameplay.ServerActions;
  server.BackgroundRestore()
      .Then(run, [&server] { return server.DownloadStaticData(); })
      .Then(run, [&server] { return server.DownloadStaticDataAb(); })
      .Then(run,
            [this] {
              const auto ended = std::exchange(_run, nullptr);
              if (ended->OnFinish) ended->OnFinish();
              // Raised here because there is no login to do it, and only after `onFinish` has run.
              if (ended->CustomFinishEvent) Services::Core()->EventsHub->Rise(ended->CustomFinishEvent);
            })
      .Catch(run, [this](const std::exception_ptr& error) { OnFailure(error); });
}

void GameActions::Abandon() {
  if (_run) EndEarly(std::make_exception_ptr(std::runtime_error("startup was cancelled")));
}

// Also ends any third-party sign-in, which would otherwise block the next one forever.
void GameActions::EndEarly(const std::exception_ptr& reason) {
  // The run is destroyed within this statement, before the rejection. Its own login steps hang on
  // the same promise and would otherwise pass the error to OnFailure, which needs `_run`.
  const Promise<> loginStarted = std::exchange(_run, nullptr)->LoginStarted;
  if (Gameplay.LoggingBySocials) EnterGameState<GameStateSocialLoggingFinished>();
  loginStarted.Reject(reason);
}

// The network client recovers from a lost connection by itself. A rejected reload has no other recovery, so it triggers
// a restart.
void GameActions::OnFailure(const std::exception_ptr& error) {
  // Read now, since EndEarly clears `_run`.
  const bool isReload = _run->CustomFinishEvent != nullptr;
  EndEarly(error);
  try {
    std::rethrow_exception(error);
  } catch (const CommunicationStoppedException&) {
    LogInfo("connection closed during startup");
  } catch (const RecreatingConnectionException&) {
    LogInfo("reconnecting during startup");
  } catch (const std::exception& other) {
    Warn("startup failed", {other.what()});
    if (isReload) Game.Restart();
  }
}

void GameActions::Restart() {
  Game.Restart();
}

// Other actions.

void GameActions::StopTutorial() {
  Game.StopTutorial();
}

void GameActions::ResetNetworkSettings() {
  Game.NetworkClient().NetworkSettings().Reset();
  Game.NetworkClient().RecreateClient("resetting network settings");
}

void GameActions::SetupCommands(const std::shared_ptr<DevConsole::IShell>& shell) {
  Game.SetupCommands(shell);
}

void GameActions::SendPushNotificationToken(const std::optional<std::string>& token, Finished onFinished) {
  // A missing token is sent as an empty string.
  AttachCallback(SendRequest<Messages::PlayerSendNotificationTokenMessage>(token.value_or("")), std::move(onFinished));
}

void GameActions::SaveTutorialStep(std::optional<std::int32_t> restoreState) {
  SendRequest<Messages::SaveTutorialStepMessage>(restoreState);
}

void GameActions::RateGame(const std::optional<std::string>& email, const std::optional<std::string>& message,
                           std::int32_t stars, Settled onFinished) {
  AttachCallback(SendRequest<Messages::RateGameMessage>(email, message, stars), std::move(onFinished));
}

void GameActions::DeleteAccount() {
  BlockInputUntil(SendRequest<Messages::DeleteAccountMessage>());
}

}  // namespace Zemlo
