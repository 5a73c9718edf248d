/*
 * Passes two independent on/off requests to two switches, so that input can be blocked with or
 * without darkening the screen, in either order.
 */
#include "game/tutorial/runner/targets/TutorialBlocker.h"

#include "engine/base/Type.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Zemlo {

TYPE(TutorialBlocker, Component) {
  Field("_switch", &TutorialBlocker::_switch);
  Field("_shadeSwitch", &TutorialBlocker::_shadeSwitch);
}

void TutorialBlocker::ChangeActive(bool isActive) {
  _switch->SetState(isActive);
}

void TutorialBlocker::ChangeShade(bool isShown) {
  _shadeSwitch->SetState(isShown);
}

}  // namespace Zemlo
