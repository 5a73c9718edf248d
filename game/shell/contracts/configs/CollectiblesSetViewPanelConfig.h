#pragma once

#include <cstdint>
#include <vector>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct CollectiblesSetViewPanelConfig : PanelConfig {
  CollectiblesSetViewPanelConfig(std::uint64_t collectiblesSetId, std::vector<std::uint64_t> setIds,
                                 std::int64_t playerId, bool isPreview)
      : CollectiblesSetId(collectiblesSetId), SetIds(std::move(setIds)), PlayerId(playerId), IsPreview(isPreview) {}

  std::uint64_t CollectiblesSetId;    // shown first
  std::vector<std::uint64_t> SetIds;  // the sets that the player can leaf through, including this one
  std::int64_t PlayerId;              // the album's owner
  bool IsPreview;                     // the album of another player
};

}  // namespace Zemlo
