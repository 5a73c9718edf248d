#pragma once

#include <string>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct GameUpdateRequiredPanelConfig : PanelConfig {
  explicit GameUpdateRequiredPanelConfig(std::string minVersion = {}) : MinVersion(std::move(minVersion)) {}

  std::string MinVersion;  // the oldest version that the server accepts
};

}  // namespace Zemlo
