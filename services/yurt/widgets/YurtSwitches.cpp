#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "services/yurt/YurtController.h"

// Switches that follow the account service. Without its controller they are off.
namespace Halvik {

class YurtStateSwitchBase : public Component {
 protected:
  virtual int StateFor(const YurtController& yurt) const = 0;

 private:
  friend struct YurtStateSwitchBaseType;

  void OnEnable() override {
    if (auto* yurt = FindService<YurtController>()) {
      yurt->OnYurtStateChanged().Subscribe(this, &YurtStateSwitchBase::Refresh);
    }
    Refresh();
  }
  void OnDisable() override {
    if (auto* yurt = FindService<YurtController>()) {
      yurt->OnYurtStateChanged().Unsubscribe(this, &YurtStateSwitchBase::Refresh);
    }
  }
  void Refresh() {
    const auto* yurt = FindService<YurtController>();
    SetStateSafe(_multiSwitch, yurt == nullptr ? 0 : StateFor(*yurt));
  }

  Ref<MultiSwitch> _multiSwitch;
};

TYPE(YurtStateSwitchBase, Component) {
  Field("_multiSwitch", &YurtStateSwitchBase::_multiSwitch);
}

// Has one state for each value of YurtState.
class YurtSwitch : public YurtStateSwitchBase {
  int StateFor(const YurtController& yurt) const override { return static_cast<int>(yurt.State()); }
};

TYPE(YurtSwitch, YurtStateSwitchBase) {}

// On if the game may offer the login at startup.
class YurtStartupLoginSwitch : public YurtStateSwitchBase {
  int StateFor(const YurtController& yurt) const override {
    return yurt.State() != YurtState::Disabled && yurt.IsStartupLoginEnabled();
  }
};

TYPE(YurtStartupLoginSwitch, YurtStateSwitchBase) {}

// Set when enabled; it does not follow later changes.
class YurtFacebookLoginEnabledSwitch : public Component {
  friend struct YurtFacebookLoginEnabledSwitchType;

  void OnEnable() override {
    const auto* yurt = FindService<YurtController>();
    _switch = yurt != nullptr && yurt->IsYurtFacebookLoginEnabled();
  }

  BoolMultiSwitchProperty _switch;
};

TYPE(YurtFacebookLoginEnabledSwitch, Component) {
  Field("_switch", &YurtFacebookLoginEnabledSwitch::_switch);
}

}  // namespace Halvik
