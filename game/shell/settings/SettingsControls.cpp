/*
 * Two small components that drive a MultiSwitch. SliderEx rounds a slider's value to a switch
 * state and can flip the slider between its ends, and GiftCodeButtonEnabledSwitch reflects a game
 * setting.
 */
#include <cmath>

#include "engine/controls/Slider.h"
#include "engine/scene/SceneObject.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/shell/utils/GameSettingsAccess.h"

namespace Zemlo {

// Turns a slider from 0 to 1 into an on/off control.
class SliderEx : public Component {
 public:
  // Rounding splits the range in the middle: 0.3 gives state 0 and 0.7 gives state 1.
  void OnSliderValueChanged(float value) { SetStateSafe(_onValueChangedSwitch, std::lrint(value)); }
  void ToggleValue() {
    // Only exactly 0 counts as off here, so a slider left at 0.3 goes to 0 and not to 1.
    if (_slider) _slider->SetNormalizedValue(_slider->NormalizedValue() == 0 ? 1 : 0);
  }

 protected:
  void Start() override {
    if (!_slider) _slider = Host().GetComponent<Slider>();
  }

 private:
  friend struct SliderExType;

  Ref<MultiSwitch> _onValueChangedSwitch;
  Ref<Slider> _slider;  // defaults to the one on this object
};

TYPE(SliderEx, Component) {
  Field("_onValueChangedSwitch", &SliderEx::_onValueChangedSwitch);
  Field("_slider", &SliderEx::_slider).OrOnSameObject();
  Handler("OnSliderValueChanged", &SliderEx::OnSliderValueChanged);
  Handler("ToggleValue", &SliderEx::ToggleValue);
}

class GiftCodeButtonEnabledSwitch : public Component {
 protected:
  // The setting is read on enabling only. A later change shows when the object is enabled again.
  void OnEnable() override { SetStateSafe(_switch, IsSettingOn(&StaticGameSettings::GiftCodeButtonEnabled)); }

 private:
  friend struct GiftCodeButtonEnabledSwitchType;

  Ref<MultiSwitch> _switch;
};

TYPE(GiftCodeButtonEnabledSwitch, Component) {
  Field("_switch", &GiftCodeButtonEnabledSwitch::_switch);
}

}  // namespace Zemlo
