#pragma once

#include <cstdint>

#include "game/shell/toasts/NotificationConfig.h"

namespace Zemlo {

// For the toast of a penalty window that has opened.
struct NotificationSlotBattlePenaltyConfig : NotificationSlotConfig {
  std::int64_t BattleId = 0;
  std::int32_t LineIndex = 0;
  std::int64_t PenaltyTs = 0;
  std::int64_t LineEndTs = 0;

  std::string Subject() const override { return Format("{0} {1}", BattleId, LineIndex); }
  bool IsOver(std::int64_t now) const override { return now >= LineEndTs; }
};

}  // namespace Zemlo
