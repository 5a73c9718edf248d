#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class Slider;
}
namespace Halvik {
class MultiSwitch;
}

namespace Parts {

// Lets the player switch automatic actions on and off, where the server allows them.
class AutoActionSettingsSlider : public Component {
 public:
  void OnValueChanged(float value);

 protected:
  void OnEnable() override;

 private:
  friend struct AutoActionSettingsSliderType;

  Ref<MultiSwitch> _switch;  // 1 shows the control
  Ref<Slider> _slider;       // 0 or 1
};

}  // namespace Parts
