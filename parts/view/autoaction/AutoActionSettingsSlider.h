#pragma once

#include "engine/scene/Component.h"

namespace Engine {
class Slider;
}
namespace Halvik {
class MultiSwitch;
}

namespace Parts {

// The player's toggle for auto actions. Shown only if the server allows them.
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
