/*
 * Adds a battle id to the home popup arguments. The close callback is moved into the base and may
 * be left out.
 */
#pragma once

#include <cstdint>

#include "game/shell/contracts/configs/HomePopupConfig.h"

namespace Zemlo {

struct BattleSkirmishRewardPanelConfig : HomePopupConfig {
  explicit BattleSkirmishRewardPanelConfig(std::int64_t battleId, std::function<void()> onClose = {})
      : HomePopupConfig(std::move(onClose)), BattleId(battleId) {}

  std::int64_t BattleId;
};

}  // namespace Zemlo
