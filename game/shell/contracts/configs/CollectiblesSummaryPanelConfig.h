#pragma once

#include <cstdint>
#include <vector>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

// For the panels that show which cards were received, requested or sent.
struct CollectiblesSummaryPanelConfig : PanelConfig {
  explicit CollectiblesSummaryPanelConfig(std::vector<std::uint64_t> cardIds)
      : CollectiblesSentIds(std::move(cardIds)) {}
  explicit CollectiblesSummaryPanelConfig(std::uint64_t cardId) : CollectiblesSentIds{cardId} {}

  std::vector<std::uint64_t> CollectiblesSentIds;
};

}  // namespace Zemlo
