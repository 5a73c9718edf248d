#pragma once

#include <cstdint>

namespace Zemlo {

// The panels of the boss events. See PanelType.
enum class BossEventPanelType : std::int32_t {
  None = 0,
  BossEventBattle = 1,
  BossEventRanking = 2,
  BossEventReward = 3,
  BossEventCritAttack = 4,
  EventInfo = 5,
  EventInfoSkirmishReminder = 6,
};

}  // namespace Zemlo
