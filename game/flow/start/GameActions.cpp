#include "game/flow/start/GameActions.h"

#include "framework/core/ICallDelayer.h"
#include "framework/core/ServiceLocator.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/Game.h"
#include "game/flow/GameStates.h"
#include "game/flow/people/PlayerActions.h"
#include "game/flow/start/PlatformServices.h"
#include "game/flow/start/ServerActions.h"
#include "game/net/PlayerRequests.h"
#include "game/net/StartRequests.h"

namespace Zemlo {

namespace {
constexpr std::int32_t FRAMES_BEFORE_LOGIN = 2;  // for views to show how far the start has come
}

void GameActions::GetStartupConfig(Finished onFinished) {
  Send(Messages::StartupConfigMessage(), std::move(onFinished));
}

// From the start to the player.

const GameActions::Run* GameActions::Begin(std::shared_ptr<IEventData> customFinishEvent, Done onFinish) {
  _run = std::make_unique<Run>();
  _run->CustomFinishEvent = std::move(customFinishEvent);
  _run->OnFinish = std::move(onFinish);
  return _run.get();
}

Promise<> GameActions::Start(std::shared_ptr<IEventData> customFinishEvent, Done onFinish) {
  const Run* run = Begin(std::move(customFinishEvent), std::move(onFinish));
  Promise<> reached = Game.AfterInitialized().Then(run, [this] { return PreloadStaticData(); }).Then(run, [this] {
    PreloadAssets();
    return LetPlayerIn();
  });
  reached.Catch(run, [this](const std::exception_ptr& error) { OnFailure(error); });
  return reached;
}

Promise<> GameActions::CreateOrLoginPlayer(std::shared_ptr<IEventData> customFinishEvent, Done onFinish) {
  Begin(std::move(customFinishEvent), std::move(onFinish));
  return LetPlayerIn();
}

Promise<> GameActions::PreloadStaticData() {
  const Run* run = _run.get();
  ServerActions& server = *Gameplay.ServerActions;
  return Game.DataProvider->StaticData->LoadAsync().Then(run, [&server] { return server.Ping(); }).Then(run, [&server] {
    return server.DownloadStaticData();
  });
}

void GameActions::PreloadAssets() const {
  auto* assets = Services::Core()->TryGetService<IStartAssets>();
  if (!assets) return;
  assets->Preload();
  assets->ForceWebRequestKind(Game.DataProvider->StaticData->GameSettings->AssetsApiType.Value());
}

Promise<> GameActions::LetPlayerIn() {
  const Run* run = _run.get();
  Promise<> turn;
  Services::Core()->CallDelayer->TryToDelayCallFrames(FRAMES_BEFORE_LOGIN, [turn] { turn.Resolve(); });
  turn.Then(run, [this] { return Gameplay.PlayerActions->CreateOrLoginPlayer(_run->CustomFinishEvent); })
      .Then(run,
            [this] {
              const auto ended = std::exchange(_run, nullptr);
              if (ended->OnFinish) ended->OnFinish();
            })
      .Catch(run, [this](const std::exception_ptr& error) { OnFailure(error); });
  return turn;
}

void GameActions::BackgroundRestore(std::shared_ptr<IEventData> customFinishEvent, Done onFinish) {
  const Run* run = Begin(std::move(customFinishEvent), std::move(onFinish));
  ServerActions& server = *Gameplay.ServerActions;
  server.BackgroundRestore()
      .Then(run, [&server] { return server.DownloadStaticData(); })
      .Then(run, [&server] { return server.DownloadStaticDataAb(); })
      .Then(run,
            [this] {
              const auto ended = std::exchange(_run, nullptr);
              if (ended->OnFinish) ended->OnFinish();
              if (ended->CustomFinishEvent) Services::Core()->EventsHub->Rise(ended->CustomFinishEvent);
            })
      .Catch(run, [this](const std::exception_ptr& error) { OnFailure(error); });
}

void GameActions::Abandon() {
  if (!std::exchange(_run, nullptr)) return;
  EnterGameState<GameStateSocialLoggingFinished>();
}

// A lost connection is the connection's matter: it comes back, and the game starts again. But nobody else would end
// what anything else has stopped: a sign-in that blocks the next one, or a player who waits for his data to be brought
// up to date.
void GameActions::OnFailure(const std::exception_ptr& error) {
  const auto ended = std::exchange(_run, nullptr);
  EnterGameState<GameStateSocialLoggingFinished>();
  try {
    std::rethrow_exception(error);
  } catch (const CommunicationStoppedException&) {
    Note("the connection ended during the start");
  } catch (const RecreatingConnectionException&) {
    Note("another connection is made during the start");
  } catch (const std::exception& other) {
    Warn("the start failed", {other.what()});
    if (ended->CustomFinishEvent) Game.Restart();
  }
}

void GameActions::Restart() {
  Game.Restart();
}

// The rest of the game.

void GameActions::StopTutorial() {
  Game.StopTutorial();
}

void GameActions::ResetNetworkSettings() {
  Game.NetworkClient().NetworkSettings().Reset();
  Game.NetworkClient().RecreateClient("resetting network settings");
}

void GameActions::SendPushNotificationToken(const std::optional<std::string>& token, Finished onFinished) {
  Send(Messages::PlayerSendNotificationTokenMessage(token.value_or("")), std::move(onFinished));
}

void GameActions::SaveTutorialStep(std::optional<std::int32_t> restoreState) {
  Send(Messages::SaveTutorialStepMessage(restoreState));
}

void GameActions::RateGame(const std::optional<std::string>& email, const std::optional<std::string>& message,
                           std::int32_t stars, Finished onFinished) {
  Send(Messages::RateGameMessage(email, message, stars), std::move(onFinished));
}

void GameActions::DeleteAccount() {
  Send(Messages::DeleteAccountMessage());
}

Promise<> GameActions::SendMessage(std::shared_ptr<NetworkMessage> request) {
  return Send(std::move(request));
}

}  // namespace Zemlo
