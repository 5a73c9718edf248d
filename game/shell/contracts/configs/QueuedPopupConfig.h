#pragma once

#include <cstdint>

#include "framework/ui/panels/PanelSettings.h"
#include "framework/ui/panels/PanelType.h"

namespace Zemlo {

// The arguments of PanelsManager::EnqueuePopup, for code that keeps a request for later.
struct QueuedPopupConfig {
  Halvik::PanelType PanelType;
  PanelConfigPtr Config;  // may be null
  std::int32_t Priority = 0;
};

}  // namespace Zemlo
