#pragma once

#include <cstdint>

namespace Zemlo {

// The panels of the chests. See PanelType.
enum class ChestsPanelType : std::int32_t {
  ChestOpeningPanel = 0,
  ChestPreviewPanel = 1,
  ChestRewardsPreview = 2,
};

}  // namespace Zemlo
