#pragma once

#include <cstdint>
#include <optional>
#include <utility>

#include "engine/base/Promise.h"
#include "engine/math/Vector2.h"
#include "framework/ui/panels/PanelSettings.h"
#include "parts/core/items/IItemConfig.h"

namespace Zemlo {

// A stat before the first and after the last of the level-ups that a panel shows.
using StatChange = std::pair<std::int64_t, std::int64_t>;

struct LevelUpPanelConfig : PanelConfig {
  ItemConfigs Rewards;
  std::optional<StatChange> AttackValueChange;
  std::optional<StatChange> CritValueChange;
  // Resolves with the screen position that the rewards fly from. Stays pending if the player does not collect them.
  Promise<Vector2> OnLevelUpPanelClose;
};

}  // namespace Zemlo
