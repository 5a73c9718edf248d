#pragma once

#include <cstdint>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

// For the battle screen of every battle type.
struct BattlePanelConfig : PanelConfig {
  BattlePanelConfig(std::int64_t battleId, std::int32_t line) : BattleId(battleId), Line(line) {}

  std::int64_t BattleId;
  std::int32_t Line;  // from 0
};

}  // namespace Zemlo
