#pragma once

#include <deque>
#include <string>
#include <string_view>

#include "engine/scene/Component.h"
#include "framework/net/GameState.h"
#include "framework/net/NetworkEvents.h"
#include "framework/ui/text/ILocalization.h"
#include "parts/core/controller/Events.h"

namespace Engine {
class Label;
}

namespace Zemlo {

// The banner for short error and information messages. A new message replaces the shown one. During a celebration a
// message waits, unless it may answer the player's tap.
//
//   ErrorNotifier::ShowAlert("I_LINK_GIFT_TOO_LOW_LEVEL", level);
class ErrorNotifier : public Component,
                      public IEventListener<GameStateEventData>,
                      public IEventListener<ErrorEventData>,
                      public IEventListener<AlertEventData> {
 public:
  // These only log if the scene has no banner.
  template <class... T>
  static void ShowAlert(std::string_view tag, const T&... parameters) {
    const FormatArgument list[] = {FormatArgument(parameters)..., FormatArgument()};
    if (ErrorNotifier* notifier = FindOrLog()) notifier->ShowError(tag, {list, sizeof...(parameters)});
  }
  static void ShowAlertTranslated(const std::string& message);
  static bool IsAlertShown();

  void ShowError(std::string_view tag, TextArguments parameters = {});
  void ShowErrorTranslated(const std::string& message);  // an empty message is ignored

  void OnEvent(GameStateEventData& event) override;
  void OnEvent(ErrorEventData& event) override;
  void OnEvent(AlertEventData& event) override;

 protected:
  void Awake() override;
  void Update() override;

 private:
  friend struct ErrorNotifierType;

  static ErrorNotifier* FindOrLog();
  void Show(const std::string& message);

  Ref<SceneObject> _container;
  Ref<Label> _message;
  float _hideDelaySeconds = 2;

  std::deque<std::string> _waiting;
  SequenceHandle _hiding;
};

}  // namespace Zemlo
