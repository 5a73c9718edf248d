#include "app/live/LivePage.h"

#include "engine/animation/Tween.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioRuntime.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/base/TimeFormatter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/config/StaticData.h"
#include "game/config/texts/ClientStrings.h"
#include "game/flow/Game.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/flow/start/GameActions.h"
#include "game/flow/start/ServerActions.h"
#include "game/model/Root.h"
#include "parts/core/controller/GameBridges.h"

namespace Wavecrest {

TYPE(LivePage, Component) {
  Field("_play", &LivePage::_play);
  Field("_trouble", &LivePage::_trouble);
  Field("_lostText", &LivePage::_lostText);
  Field("_maintenanceTimer", &LivePage::_maintenanceTimer);
  Field("_toast", &LivePage::_toast);
  Field("_toastText", &LivePage::_toastText);
  Handler("TryAgain", &LivePage::TryAgain);
}

namespace {

using Connection::Model::ServerTimestamp;

constexpr double SecondsBetweenAttempts = 10;
constexpr double SecondsOfAToast = 3.5;
constexpr std::string_view NetworkError = "network: ";  // prefix of errors raised by the connection

}  // namespace

void LivePage::Awake() {
  EventsHub& hub = *Services::Core()->EventsHub;
  hub.Subscribe<GameStateEventData>(this);
  hub.Subscribe<RefreshDataEventData>(this);
  hub.Subscribe<NetworkStatusEvent>(this);
  hub.Subscribe<ErrorEventData>(this);
  hub.Subscribe<Connection::Model::MaintenanceOn>(this);
  hub.Subscribe<Connection::Model::MaintenanceUpcoming>(this);
  _toast->SetActive(false);
  ShowPlay();
  Show(Trouble::Loading);
  Begin();
}

// Runs the startup sequence from connection to login.
void LivePage::Begin() {
  Game& game = *Game::Instance();
  game.AfterInitialized().Then(this, [&game] {
    game.Gameplay->GameActions->GetStartupConfig([&game](bool isSuccess) {
      if (!isSuccess) return;  // the page shows the error; the next restart retries
      game.LocalData->FirstGameStartEver->Set(false);
      game.Gameplay->GameActions->Start();
    });
  });
}

// Conditions that block play.

void LivePage::OnEvent(GameStateEventData& event) {
  // Without a token (e.g. during maintenance) this would create new players in an endless loop.
  if (event.Is<GameStatePlayerCreated>() && !GameServices::LocalData()->Token->Get().empty()) {
    GameServices::Game()->GameActions->CreateOrLoginPlayer();
  }
  if (event.Is<GameStatePlayerLoggedIn>()) ResumePlay();
  if (event.Is<GameStateSoftReloadStarted>()) _isClosed = false;  // set again if maintenance continues
  if (event.Is<GameStateStartup>()) OnDataCleared();
  if (event.Is<GameStateUpdateRequired>()) Show(Trouble::UpdateRequired);
  if (event.Is<GameStateCritical>()) ShowLost(Localize("T_SOMETHING_WENT_WRONG"));
}

void LivePage::OnDataCleared() {
  _hasPlayer = false;
  ShowPlay();
  // A server that accepts connections but never responds causes repeated restarts; keep the error card visible.
  if (_shown != Trouble::ConnectionLost) Show(Trouble::Loading);
  Begin();
}

void LivePage::OnEvent(NetworkStatusEvent& event) {
  if (event.Status == NetworkStatusEvent::StatusType::Error) OnConnectionLost();
}

// Losing the connection is expected during maintenance.
void LivePage::OnConnectionLost() {
  if (_maintenanceEnd > ServerTimestamp::GetLocalTimestamp()) {
    Show(Trouble::Maintenance);
    return;
  }
  ShowLost(Localize("T_CONNECTION_LOST"));
}

void LivePage::OnEvent(Connection::Model::MaintenanceOn& maintenance) {
  if (maintenance.Value() < 1) return;
  _isClosed = true;
  if (maintenance.IsServerDown) {
    OnConnectionLost();
  } else {
    _maintenanceEnd = maintenance.EndTimestamp();
    Show(Trouble::Maintenance);
    _maintenanceTimer->SetTimer(ServerTimestamp::GetLocalTimestamp, _maintenanceEnd, WhileAlive(this, [this] {
                                  if (_shown != Trouble::Maintenance) return;
                                  Show(Trouble::Loading);
                                  TryAgain();
                                }));
  }
  TryLater();
}

void LivePage::OnEvent(Connection::Model::MaintenanceUpcoming& maintenance) {
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  if (maintenance.Value() <= now) return;
  const std::string left =
      TimeFormatter::FormatToHumanReadable(maintenance.Value() - now, 2, GameServices::Localization());
  const FormatArgument arguments[] = {left};
  Toast(Localize("T_MAINTENANCE_SOON", arguments));
}

// During maintenance the server may answer a login without admitting the player.
void LivePage::ResumePlay() {
  if (_isClosed || !Game::Instance()->IsPlayerLoggedIn()) return;
  _maintenanceEnd = 0;
  _hasPlayer = true;
  StopSequence(_trying);
  Show(Trouble::None);
  ShowPlay();
}

void LivePage::ShowPlay() {
  _play->SetActive(_hasPlayer);
}

void LivePage::Show(Trouble trouble) {
  _shown = trouble;
  _trouble->SetState(trouble);
}

void LivePage::ShowLost(const std::string& reason) {
  _lostText->SetText(reason);
  Show(Trouble::ConnectionLost);
}

void LivePage::TryAgain() {
  Game& game = *Game::Instance();
  if (_isClosed && game.ConnectionStatus().IsConnected()) {
    game.Gameplay->ServerActions->CheckForMaintenance();
    return;
  }
  game.RestoreCommunication();
}

// Schedules a single retry. If it fails, the error is reported again.
void LivePage::TryLater() {
  StopSequence(_trying);
  _trying = StartSequence(WaitAndTry());
}

Sequence LivePage::WaitAndTry() {
  co_await RealSeconds(SecondsBetweenAttempts);
  if (_shown != Trouble::UpdateRequired) TryAgain();
}

// Shows connection and request errors.

void LivePage::OnEvent(ErrorEventData& error) {
  Game& game = *Game::Instance();
  if (error.Message.starts_with(NetworkError)) {
    if (game.ConnectionStatus().IsConnectionCreated()) {
      OnConnectionLost();
      return;
    }
    StopSequence(_trying);  // otherwise two devices would keep logging each other out
    ShowLost(Localize("T_DEVICE_CHANGED"));
    return;
  }
  const std::string text = GameServices::StaticData()->ClientStrings->ReplaceTags(error.Message);
  if (_hasPlayer) {
    Toast(text);
    return;
  }
  ShowLost(text);  // startup was rejected and does not retry by itself
  TryLater();
}

void LivePage::Toast(const std::string& text) {
  _toastText->SetText(text);
  AudioRuntime::Play("event:/ui/refused");
  StopSequence(_toasting);
  _toasting = StartSequence(ShowToast());
}

Sequence LivePage::ShowToast() {
  auto& group = *_toast->GetComponent<CanvasGroup>();
  _toast->SetActive(true);
  group.SetAlpha(1);
  _toast->Rect().SetScale(0.8f);
  Tween::Scale(*_toast, {1, 1}, 0.25f).SetEase(Ease::OutBack);
  co_await RealSeconds(SecondsOfAToast);
  co_await Tween::FromTo(_toast.Get(), 1.f, 0.f, 0.3f, [&group](float alpha) { group.SetAlpha(alpha); });
  _toast->SetActive(false);
}

}  // namespace Wavecrest
