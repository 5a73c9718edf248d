#pragma once

#include <cstdint>
#include <vector>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

// Shows one card of an album, large.
struct CollectiblesPreviewPanelConfig : PanelConfig {
  CollectiblesPreviewPanelConfig(std::uint64_t collectibleId, std::vector<std::uint64_t> collection,
                                 std::int64_t playerId)
      : CollectibleId(collectibleId), Collection(std::move(collection)), PlayerId(playerId) {}

  std::uint64_t CollectibleId;
  std::vector<std::uint64_t> Collection;  // the cards that the player can leaf through, including this one
  std::int64_t PlayerId;                  // the album's owner
};

}  // namespace Zemlo
