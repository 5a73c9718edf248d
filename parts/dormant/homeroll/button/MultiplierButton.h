#pragma once

#include <cstdint>

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitchProperty.h"

namespace Parts {

// Shows the multiplier of the home roll and changes it. When a higher one has become affordable, a tooltip says so.
class MultiplierButton : public Component {
 public:
  void Next();

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct MultiplierButtonType;

  void OnMultiplierChanged(std::int32_t multiplier);
  void SetupTooltip(std::int32_t multiplier);
  Sequence HideTooltip();

  Ref<TextSetter> _value;
  BoolMultiSwitchProperty _tooltipSwitch;
  Ref<TextSetter> _tooltip;

  std::int32_t _showedMultiplier = 0;  // the highest one when the tooltip was last set up
  SequenceHandle _tooltipRoutine;
};

}  // namespace Parts
