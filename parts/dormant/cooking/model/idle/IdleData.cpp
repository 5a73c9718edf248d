/*
 * Formats the time since the previous collection; a longer absence than HomeLimit shows as
 * HomeLimit.
 */
#include "parts/dormant/cooking/model/idle/IdleData.h"

#include <algorithm>

#include "framework/ui/base/TimeFormatter.h"

namespace Parts {

std::string IdleClaimSummaryData::GetFormattedTime() const {
  return TimeFormatter::FormatToHumanReadable(std::min(CurrentTimestamp - LastCollected, HomeLimit), 4, Localization);
}

}  // namespace Parts
