/*
 * Lets templates bind the event that OnBackKey() raises, as "onBackKey".
 */
#include "framework/ui/panels/BackKeyHandler.h"

#include "engine/base/Type.h"

namespace Halvik {

TYPE(BackKeyHandler, Component) {
  Event("onBackKey", &BackKeyHandler::_onBackKey);
}

}  // namespace Halvik
