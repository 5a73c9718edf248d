#pragma once

#include <cstdint>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct GuildPreviewPanelConfig : PanelConfig {
  GuildPreviewPanelConfig(std::int64_t guildId, bool joinEnabled, bool showCap, bool showConfirmationPopup)
      : GuildId(guildId), JoinEnabled(joinEnabled), ShowCap(showCap), ShowConfirmationPopup(showConfirmationPopup) {}

  std::int64_t GuildId;
  bool JoinEnabled;            // the join and apply buttons may be offered
  bool ShowCap;                // members' levels are limited to the division's cap
  bool ShowConfirmationPopup;  // joining goes through the join panel
};

}  // namespace Zemlo
