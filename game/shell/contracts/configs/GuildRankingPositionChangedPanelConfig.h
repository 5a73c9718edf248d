/*
 * Carries a guild's move in the ranking. Both places have the same type, so their order matters:
 * 5, 3 means from place 5 to place 3.
 */
#pragma once

#include <cstdint>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct GuildRankingPositionChangedPanelConfig : PanelConfig {
  GuildRankingPositionChangedPanelConfig(std::int32_t oldPlace, std::int32_t newPlace, bool promotedFromTutorial)
      : OldPlace(oldPlace), NewPlace(newPlace), PromotedFromTutorial(promotedFromTutorial) {}

  std::int32_t OldPlace;  // from 1
  std::int32_t NewPlace;
  bool PromotedFromTutorial;
};

}  // namespace Zemlo
