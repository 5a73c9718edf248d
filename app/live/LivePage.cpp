#include "app/live/LivePage.h"

#include "app/Gallery.h"
#include "engine/animation/Tween.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioRuntime.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/core/FindService.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/base/TimeFormatter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/GenericTimerBehaviour.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/StaticData.h"
#include "game/config/texts/ClientStrings.h"
#include "game/flow/Game.h"
#include "game/flow/GameStates.h"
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
  Handler("OpenGallery", &LivePage::OpenGallery);
}

namespace {

constexpr double SecondsBetweenAttempts = 10;
constexpr double SecondsOfAToast = 3.5;
constexpr std::string_view NetworkError = "network: ";  // begins what the connection itself has to say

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
  _play->SetActive(false);
  Show(Trouble::Loading);
}

// What may keep a player from playing.

void LivePage::OnEvent(GameStateEventData& event) {
  if (event.Is<GameStatePlayerLoggedIn>()) LetPlay();
  if (event.Is<GameStateUpdateRequired>()) Show(Trouble::UpdateRequired);
  if (event.Is<GameStateCritical>()) ShowLost(Localize("T_SOMETHING_WENT_WRONG"));
}

void LivePage::OnEvent(NetworkStatusEvent& event) {
  if (event.Status == NetworkStatusEvent::StatusType::Error) ShowLost(Localize("T_CONNECTION_LOST"));
}

void LivePage::OnEvent(Connection::Model::MaintenanceOn& maintenance) {
  using Connection::Model::ServerTimestamp;
  const bool isAnnounced = !maintenance.IsServerDown;
  if (isAnnounced) _maintenanceEnd = maintenance.EndTimestamp();
  // Who tries too early finds the server down: that is still the same maintenance.
  if (_maintenanceEnd <= ServerTimestamp::GetLocalTimestamp()) {
    ShowLost(Localize("T_CONNECTION_LOST"));
  } else {
    Show(Trouble::Maintenance);
    if (isAnnounced) {
      _maintenanceTimer->SetTimer(ServerTimestamp::GetLocalTimestamp, _maintenanceEnd,
                                  WhileAlive(this, [this] { TryAgain(); }));
    }
  }
  StopSequence(_trying);
  _trying = StartSequence(KeepTrying());
}

void LivePage::OnEvent(Connection::Model::MaintenanceUpcoming& maintenance) {
  const std::int64_t now = Game::Instance()->DataProvider->Root->ServerTimestamp.GetCurrentTimestamp();
  if (maintenance.Value() <= now) return;
  const std::string left =
      TimeFormatter::FormatToHumanReadable(maintenance.Value() - now, 2, FindService<ILocalization>());
  const FormatArgument arguments[] = {left};
  Toast(Localize("T_MAINTENANCE_SOON", arguments));
}

void LivePage::LetPlay() {
  _maintenanceEnd = 0;
  StopSequence(_trying);
  Show(Trouble::None);
  _play->SetActive(true);
}

void LivePage::Show(Trouble trouble) {
  _trouble->SetState(trouble);
}

void LivePage::ShowLost(const std::string& reason) {
  _lostText->SetText(reason);
  Show(Trouble::ConnectionLost);
}

void LivePage::TryAgain() {
  Game::Instance()->RestoreCommunication();
}

Sequence LivePage::KeepTrying() {
  co_await RealSeconds(SecondsBetweenAttempts);
  TryAgain();  // tells again when it is in vain
}

// What went wrong with something that he wanted.

void LivePage::OnEvent(ErrorEventData& error) {
  std::string text = Game::Instance()->DataProvider->StaticData->ClientStrings->ReplaceTags(error.Message);
  if (!text.starts_with(NetworkError)) return Toast(text);
  text.erase(0, NetworkError.size());
  if (Game::Instance()->ConnectionStatus().IsConnectionCreated()) return Toast(text);
  ShowLost(text);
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

// What the screens are made of.

void LivePage::OpenGallery() {
  if (_gallery) return;
  SceneObject& pages = SceneObject::Create("Pages", Host().Parent());
  pages.Rect().SetAnchors({0, 0}, {1, 1});
  pages.Rect().SetOffsets({}, {});
  _gallery = &pages;
  pages.AddComponent<Gallery>().Left.Add(this, &LivePage::CloseGallery);
  _play->SetActive(false);
}

void LivePage::CloseGallery() {
  _gallery->Destroy();
  _gallery = nullptr;
  _play->SetActive(true);
}

}  // namespace Wavecrest
