#pragma once

#include <cstdint>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

// Shows the album of a player.
struct CollectiblesHubConfig : PanelConfig {
  CollectiblesHubConfig() = default;
  explicit CollectiblesHubConfig(std::int64_t playerId) : PlayerId(playerId) {}

  std::int64_t PlayerId = 0;  // 0: the logged-in player
};

}  // namespace Zemlo
