/*
 * Gates developer-only parts of screens behind one check, AreDevToolsOn, which DevLoginAs repeats
 * before it acts. DevLoginAs learns the profile's id from a HeroIdProperty, asks the server to log
 * in as that player and restarts the game on success. ServerLabel works without the check: it
 * shows the stored server type and then follows change events.
 */
#include "engine/ui/graphic/Label.h"
#include "framework/core/IDevTools.h"
#include "framework/ui/switches/ReactiveProperty.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/start/GameActions.h"
#include "game/flow/start/ServerActions.h"
#include "game/shell/binding/PlayerProperties.h"

// Parts of screens that are meant for developers.

namespace Zemlo {

namespace {

// The order matters: Core() is reached only after Initialized(), and DevTools may be null, so an
// early call answers false.
bool AreDevToolsOn() {
  return Services::Initialized() && Services::Core()->DevTools && Services::Core()->DevTools->Enabled();
}

}  // namespace

class DevToolsEnabledProperty : public ReactiveProperty {
  bool GetState() override { return AreDevToolsOn(); }
};

TYPE(DevToolsEnabledProperty, ReactiveProperty) {}

class DevToolsSwitch : public Component {
  friend struct DevToolsSwitchType;

  // Read only on enable; a later change shows the next time the object is enabled.
  void OnEnable() override { SetStateSafe(_switch, AreDevToolsOn()); }

  Ref<MultiSwitch> _switch;
};

TYPE(DevToolsSwitch, Component) {
  Field("_switch", &DevToolsSwitch::_switch);
}

// A button on a profile that restarts the game as that player.
class DevLoginAs : public Collectable {
  friend struct DevLoginAsType;

  void OnPropertyChanged(Ref<HeroIdProperty> property) {
    _heroId = property->Value();
    // With own id 5, profile 5 switches the button off and profile 9 switches it on; it is also on
    // while the own id is 0.
    SetStateSafe(_enabledSwitch, MyPlayerId() == 0 || MyPlayerId() != _heroId);
  }

  void Login() {
    const Ref<Gameplay> gameplay = FindService<Gameplay>();
    if (_heroId == 0 || !AreDevToolsOn() || !gameplay) return;
    gameplay->ServerActions->ExecuteServerCommand(Format(".login {0}", _heroId), [gameplay](bool isSuccess) {
      // The answer may come later, so gameplay is checked again before the restart.
      if (isSuccess && gameplay) gameplay->GameActions->Restart();
    });
  }

  Ref<MultiSwitch> _enabledSwitch;
  std::int64_t _heroId = 0;
};

TYPE(DevLoginAs, Collectable) {
  Field("_enabledSwitch", &DevLoginAs::_enabledSwitch).Optional();
  Handler("OnPropertyChanged", &DevLoginAs::OnPropertyChanged);
  Handler("Login", &DevLoginAs::Login);
}

// Shows which game server is in use.
class ServerLabel : public Component, public IEventListener<ServerChangedEventData> {
 public:
  void OnEvent(ServerChangedEventData& event) override { _label->SetText(event.ServerType); }

 private:
  friend struct ServerLabelType;

  void Awake() override { GameServices::Subscribe<ServerChangedEventData>(this); }
  void OnEnable() override {
    if (const auto* localData = FindService<LocalDataManager>()) {
      _label->SetText(localData->ServerType->Get());
    }
  }

  Ref<Label> _label;
};

TYPE(ServerLabel, Component) {
  Field("_label", &ServerLabel::_label);
}

}  // namespace Zemlo
