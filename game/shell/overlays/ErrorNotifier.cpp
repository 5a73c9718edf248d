/*
 * Shows messages in one banner and hides it after a delay. Awake stores the instance that the
 * static calls use and subscribes to the events. Translated tags, error events and alert events go
 * through ShowErrorTranslated, which shows a message or puts it into _waiting, and Update takes
 * the waiting ones out one by one. Critical game states go straight to Show.
 */
#include "game/shell/overlays/ErrorNotifier.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/config/StaticData.h"
#include "game/config/texts/ClientStrings.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/shell/appearance/AppearanceArbiter.h"
#include "game/shell/startup/ConnectionErrors.h"

namespace Zemlo {

TYPE(ErrorNotifier, Component) {
  Field("_container", &ErrorNotifier::_container);
  Field("_message", &ErrorNotifier::_message);
  Field("_hideDelaySeconds", &ErrorNotifier::_hideDelaySeconds);
}

namespace {

// A static inside a function is created on first use, so it does not depend on the initialization
// order of other source files.
Ref<ErrorNotifier>& CurrentNotifier() {
  static Ref<ErrorNotifier> instance;
  return instance;
}

}  // namespace

ErrorNotifier* ErrorNotifier::FindOrLog() {
  if (!CurrentNotifier()) Services::Log()->Info("error notifier is not present, skipping alert");
  return CurrentNotifier().Get();
}

void ErrorNotifier::ShowAlertTranslated(const std::string& message) {
  if (ErrorNotifier* notifier = FindOrLog()) notifier->ShowErrorTranslated(message);
}

bool ErrorNotifier::IsAlertShown() {
  return CurrentNotifier() && CurrentNotifier()->_container->IsActive();
}

void ErrorNotifier::Awake() {
  GameServices::Subscribe<GameStateEventData>(this);
  GameServices::Subscribe<ErrorEventData>(this);
  GameServices::Subscribe<AlertEventData>(this);
  CurrentNotifier() = this;
}

namespace {

// The text for an error that the client itself reports. Its message is meant for the log.
std::string_view TagOf(const ErrorEventData& error) {
  // These messages are compared as whole strings, so a change of wording where they are raised
  // must be repeated here. They are tested before IsConnectionError and so keep their own texts
  // even if it would accept them too.
  if (error.Message == "network: the account is in use on another device") return "T_DEVICE_CHANGED";
  if (error.Message == "Cannot verify transaction") return "T_CANNOT_VERIFY_TRANSACTION";
  if (error.Message == "cannot connect") return "I_NOT_SIGNED_IN";
  return IsConnectionError(error) ? "T_CONNECTION_LOST" : "";
}

}  // namespace

void ErrorNotifier::ShowError(std::string_view tag, TextArguments parameters) {
  if (auto* localization = FindService<ILocalization>()) ShowErrorTranslated(localization->Translate(tag, parameters));
}

void ErrorNotifier::ShowErrorTranslated(const std::string& message) {
  if (message.empty()) return;
  if (AppearanceArbiter::MayAppear(Appearance::Reply)) {
    // A message that is already waiting is not queued twice: A, B, A leaves A and B in the queue.
    Show(message);
  } else if (std::ranges::find(_waiting, message) == _waiting.end()) {
    _waiting.push_back(message);
  }
}

void ErrorNotifier::Update() {
  // A waiting message needs permission as an Alert, not as a Reply, and does not replace a banner
  // that is still shown.
  if (_waiting.empty() || IsAlertShown() || !AppearanceArbiter::MayAppear(Appearance::Alert)) return;
  Show(_waiting.front());
  // Removed only after Show, which gets a reference to this very string.
  _waiting.pop_front();
}

void ErrorNotifier::Show(const std::string& message) {
  _message->SetText(message);
  _container->SetActive(true);
  auto* runner = FindService<ICoroutineRunner>();
  if (runner == nullptr) return;
  // The hide timer of the previous message would otherwise close the new one too early.
  runner->Stop(_hiding);
  _hiding = runner->ScheduleWithSeconds(WhileAlive(this, [this] { _container->SetActive(false); }), _hideDelaySeconds);
}

void ErrorNotifier::OnEvent(GameStateEventData& event) {
  // Does not ask AppearanceArbiter, so a critical error is neither delayed nor queued.
  if (event.Is<GameStateCritical>() && !event.Error.empty()) Show(event.Error);
}

void ErrorNotifier::OnEvent(ErrorEventData& event) {
  if (Live().IsGameClosed()) return;  // a screen says why
  if (const std::string_view tag = TagOf(event); !tag.empty()) {
    ShowError(tag);
    return;
  }
  // A refusal by the server may name one of the game's texts.
  const StaticData* data = GameServices::StaticData();
  ShowErrorTranslated(data != nullptr ? data->ClientStrings->ReplaceTags(event.Message) : event.Message);
}

void ErrorNotifier::OnEvent(AlertEventData& event) {
  ShowErrorTranslated(event.Message);
}

}  // namespace Zemlo
