/*
 * Names the battle to preview by its id alone, without any battle data.
 */
#pragma once

#include <cstdint>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct BattlePreviewPanelConfig : PanelConfig {
  explicit BattlePreviewPanelConfig(std::int64_t battleId) : BattleId(battleId) {}

  std::int64_t BattleId;
};

}  // namespace Zemlo
