/*
 * Registers the home popup types, which add no fields.
 */
#include "game/shell/panels/HomePopup.h"

namespace Zemlo {

TYPE(HomePopup, GamePanel) {}
TYPE(HomePopupOpener, Component) {}

}  // namespace Zemlo
