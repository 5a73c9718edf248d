/*
 * Tells the summary panel which gift to look up and claim, and which training number to display.
 */
#pragma once

#include <cstdint>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct TrainingBattleSummaryPanelConfig : PanelConfig {
  TrainingBattleSummaryPanelConfig(std::int64_t giftId, std::int32_t trainingNo)
      : GiftId(giftId), TrainingNo(trainingNo) {}

  std::int64_t GiftId;
  std::int32_t TrainingNo;
};

}  // namespace Zemlo
