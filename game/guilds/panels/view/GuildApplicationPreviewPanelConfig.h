#pragma once

#include <cstdint>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct GuildApplicationPreviewPanelConfig : PanelConfig {
  explicit GuildApplicationPreviewPanelConfig(std::int64_t applicationId) : ApplicationId(applicationId) {}

  std::int64_t ApplicationId;  // the one to show first
};

}  // namespace Zemlo
