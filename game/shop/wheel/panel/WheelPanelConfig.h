#pragma once

#include <cstdint>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

enum class WheelPanelType { WheelOfFortune };

struct WheelPanelConfig : PanelConfig {
  explicit WheelPanelConfig(std::int64_t wheelId = 0) : WheelId(wheelId) {}

  std::int64_t WheelId;  // the wheel to select; 0 for the first one
};

}  // namespace Zemlo
