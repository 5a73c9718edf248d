/*
 * Keeps a settings slider in step with the player's auto action choice: enabling the component
 * loads the choice into it, and a changed value saves the choice.
 */
#include "parts/view/autoaction/AutoActionSettingsSlider.h"

#include <cmath>

#include "engine/base/Type.h"
#include "engine/controls/Slider.h"
#include "framework/core/FindService.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "parts/view/autoaction/AutoActionSettings.h"

namespace Parts {

TYPE(AutoActionSettingsSlider, Component) {
  Field("_switch", &AutoActionSettingsSlider::_switch).Optional();
  Field("_slider", &AutoActionSettingsSlider::_slider);
  Handler("OnValueChanged", &AutoActionSettingsSlider::OnValueChanged);
}

void AutoActionSettingsSlider::OnEnable() {
  auto* settings = FindService<IAutoActionSettings>();
  // A missing service counts as not allowed, so the switch gets state 0 and the slider keeps its
  // value.
  const bool isAllowed = settings != nullptr && settings->AutoActionServerEnabled();
  if (_switch) _switch->SetState(isAllowed);
  if (isAllowed && _slider) _slider->SetValue(settings->AutoActionLocalDataEnabled() ? 1 : 0);
}

void AutoActionSettingsSlider::OnValueChanged(float value) {
  auto* settings = FindService<IAutoActionSettings>();
  // Rounding absorbs values between the ends: 0.9 saves on and 0.4 saves off.
  if (settings != nullptr) settings->SetAutoActionLocalDataEnabled(std::nearbyint(value) == 1);
}

}  // namespace Parts
