#include "framework/ui/switches/MultiSwitchProperty.h"

#include "framework/core/Services.h"

namespace Halvik {

void SwitchLink::Show(int before, int state, const FormatArgument& value) {
  if (!_switch) return;
  // The initial state does not matter, but after that only this property should change the switch.
  if (std::exchange(_isSet, true) && before != _switch->State()) {
    Services::Log()->Warning(
        Format("Unexpected behaviour: switch value differs from state object value, switch name: {0},switch value: "
               "{1},state: {2}",
               _switch->ScenePath(), _switch->State(), value));
  }
  _switch->SetState(state);
}

}  // namespace Halvik
