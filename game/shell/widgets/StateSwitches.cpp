#include "framework/core/util/StringExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/GameSettingsAccess.h"

// Components that keep a switch in step with some state of the game.

namespace Zemlo {

// On while the text of a setter's tag is not empty.
class HasTranslationSwitch : public RefreshedOn<Component, LocalizationChangedEvent> {
  friend struct HasTranslationSwitchType;

  void Refresh() override {
    SetStateSafe(_multiSwitch, !ClientStringsExt::Translate(_textSetter->TranslationTag()).empty());
  }

  Ref<TextSetter> _textSetter;
  Ref<MultiSwitch> _multiSwitch;
};

TYPE(HasTranslationSwitch, Component) {
  Field("_textSetter", &HasTranslationSwitch::_textSetter);
  Field("_multiSwitch", &HasTranslationSwitch::_multiSwitch);
}

// Turns on when the named panel opens, and off when it closes.
class PanelOpenedListener : public Component {
  friend struct PanelOpenedListenerType;

  void Awake() override {
    PanelsManager* panels = PanelsManager::Instance();
    if (panels == nullptr) return;
    panels->PanelOpenedEvent().Subscribe(this, &PanelOpenedListener::OnPanelOpened);
    panels->PanelClosedEvent().Subscribe(this, &PanelOpenedListener::OnPanelClosed);
  }
  void OnPanelOpened(GamePanelBase& panel) {
    if (panel.Type() == _type) SetStateSafe(_switch, true);
  }
  void OnPanelClosed(GamePanelBase& panel) {
    if (panel.Type() == _type) SetStateSafe(_switch, false);
  }

  std::string _type;
  Ref<MultiSwitch> _switch;
};

TYPE(PanelOpenedListener, Component) {
  Field("_type", &PanelOpenedListener::_type);
  Field("_switch", &PanelOpenedListener::_switch);
}

// Takes the state from a bool or int setting of the server.
class StaticGameSettingStateMonitor : public RefreshedOn<Component, StaticGameSettings> {
  friend struct StaticGameSettingStateMonitorType;

  ILazyObject* FindSetting() const {
    const StaticGameSettings* settings = FindStaticGameSettings();
    if (settings == nullptr) return nullptr;
    const auto found = std::ranges::find(settings->GetAll(), ToUnderscore(_fieldName), &ILazyObject::Key);
    return found == settings->GetAll().end() ? nullptr : *found;
  }

  void Refresh() override {
    ILazyObject* setting = FindSetting();
    if (setting == nullptr) SetStateSafe(_stateSwitch, _defaultSwitchState);
    if (auto* flag = dynamic_cast<LazyObject<bool>*>(setting)) SetStateSafe(_stateSwitch, flag->Value());
    if (auto* number = dynamic_cast<LazyObject<std::int32_t>*>(setting)) SetStateSafe(_stateSwitch, number->Value());
  }

  // A member of StaticGameSettings, such as "RateUsPopupEnabled". If the member is not named after its key, the key.
  std::string _fieldName;
  Ref<MultiSwitch> _stateSwitch;
  int _defaultSwitchState = 0;  // used if there is no such setting
};

TYPE(StaticGameSettingStateMonitor, Component) {
  Field("_fieldName", &StaticGameSettingStateMonitor::_fieldName);
  Field("_stateSwitch", &StaticGameSettingStateMonitor::_stateSwitch);
  Field("_defaultSwitchState", &StaticGameSettingStateMonitor::_defaultSwitchState);
}

}  // namespace Zemlo
