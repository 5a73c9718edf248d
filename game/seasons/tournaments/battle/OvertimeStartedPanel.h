#pragma once

#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// Announces that a battle goes into overtime.
struct OvertimeStartedPanelConfig : PanelConfig {
  explicit OvertimeStartedPanelConfig(std::int64_t battleId) : BattleId(battleId) {}

  std::int64_t BattleId;
};

}  // namespace Zemlo
