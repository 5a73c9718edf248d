/*
 * Identifies what to summarise by the id of a gift, not of a battle.
 */
#pragma once

#include <cstdint>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct BattleSummaryPanelConfig : PanelConfig {
  explicit BattleSummaryPanelConfig(std::int64_t giftId) : GiftId(giftId) {}

  std::int64_t GiftId;  // the battle's reward
};

}  // namespace Zemlo
