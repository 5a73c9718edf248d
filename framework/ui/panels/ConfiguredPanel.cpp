/*
 * Reports a panel that was shown with an unsuitable config, outside the class template so that its
 * header needs no logging includes.
 */
#include "framework/ui/panels/ConfiguredPanel.h"

#include "engine/base/Format.h"
#include "engine/base/TypeName.h"
#include "framework/core/Services.h"

namespace Halvik {

// `given` may be null, which is logged as "no config".
void LogWrongPanelConfig(const GamePanelBase& panel, const std::type_info& expected, const PanelConfig* given) {
  Services::Log()->Error(Format("panel {0} needs a {1}, but was shown with {2}", panel.Type().Name(),
                                ShortTypeName(expected), given == nullptr ? "no config" : given->ToString()));
}

}  // namespace Halvik
