/*
 * A switch whose state picks a flag from a list, and the flag decides whether the assigned
 * vertical and horizontal groups run in reverse.
 */
#include "engine/base/Type.h"
#include "engine/ui/layout/LineGroup.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Zemlo {

// Mirrors a row or a column in some of its states.
class MultiSwitchReverseLayoutArrangement : public BasicMultiSwitch {
  friend struct MultiSwitchReverseLayoutArrangementType;

  void SetStateInternal(int oldValue, int newValue, MultiSwitchAnimationMode) override {
    // A state without an entry in _values keeps the current order. With the values false and true,
    // state 1 reverses the groups, while state 2 changes nothing.
    if (newValue == oldValue || newValue < 0 || newValue >= static_cast<int>(_values.size())) return;
    const bool isReversed = _values[static_cast<std::size_t>(newValue)];
    if (_vLayoutGroup) _vLayoutGroup->SetReversed(isReversed);
    if (_hLayoutGroup) _hLayoutGroup->SetReversed(isReversed);
  }

  Ref<VerticalGroup> _vLayoutGroup;
  Ref<HorizontalGroup> _hLayoutGroup;
  std::vector<bool> _values;
};

TYPE(MultiSwitchReverseLayoutArrangement, BasicMultiSwitch) {
  Field("_vLayoutGroup", &MultiSwitchReverseLayoutArrangement::_vLayoutGroup).Optional();
  Field("_hLayoutGroup", &MultiSwitchReverseLayoutArrangement::_hLayoutGroup).Optional();
  Field("_values", &MultiSwitchReverseLayoutArrangement::_values);
}

}  // namespace Zemlo
