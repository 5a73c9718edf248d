/*
 * Registers the three menu switches under their field names, so a template can set each one;
 * unset, they stay false.
 */
#include "parts/view/panels/PartsPanelSettings.h"

#include "engine/base/Type.h"

namespace Parts {

TYPE(PartsPanelSettings, PanelSettings) {
  Field("_showsTopMenu", &PartsPanelSettings::_showsTopMenu);
  Field("_showsBottomMenu", &PartsPanelSettings::_showsBottomMenu);
  Field("_showsChatNotifier", &PartsPanelSettings::_showsChatNotifier);
}

}  // namespace Parts
