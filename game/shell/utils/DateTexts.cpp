/*
 * Turns timestamps and durations into display texts. The date and time functions pass Language()
 * to TimeUtils, while Day first asks DaysAhead whether a translated word can replace the date.
 */
#include "game/shell/utils/DateTexts.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Format.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/ui/base/TimeFormatter.h"
#include "game/config/StaticData.h"
#include "game/config/texts/ClientStrings.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"

namespace Zemlo::DateTexts {

namespace {

// Falls back to the default language while there is no static data, so the formatters work without
// it.
std::string Language() {
  const StaticData* data = GameServices::StaticData();
  return data == nullptr ? std::string(ClientStrings::DEFAULT_LANG) : data->ClientStrings->ShownLang();
}

}  // namespace

std::string ShortTime(std::int64_t timestamp) {
  return TimeUtils::FormatShortTime(timestamp, Language());
}

std::string ShortDate(std::int64_t timestamp) {
  return TimeUtils::FormatDate(timestamp, "d MMM", Language());
}

std::string DayAndMonth(std::int64_t timestamp) {
  return TimeUtils::FormatDate(timestamp, "dd MMMM", Language());
}

std::string Day(std::int64_t timestamp) {
  switch (DaysAhead(timestamp)) {
    case 0:
      return ClientStringsExt::Translate("T_TODAY");
    case 1:
      return ClientStringsExt::Translate("T_TOMMORROW");
    // Past days end up here too, because DaysAhead is negative for them.
    default:
      return DayAndMonth(timestamp);
  }
}

std::string FullDate(std::int64_t timestamp) {
  return TimeUtils::FormatDate(timestamp, "dd MMMM yyyy", Language());
}

std::int64_t DaysAhead(std::int64_t timestamp) {
  const auto dayOf = [](std::int64_t moment) {
    // Both moments are cut to whole days before subtracting, so 23:59 to 00:01 of the next day
    // counts as 1, not 0.
    return std::chrono::floor<std::chrono::days>(TimeFormatter::DateFromTimestamp(moment));
  };
  return (dayOf(timestamp) - dayOf(GameServices::GetCurrentTimestamp())).count();
}

std::string Minutes(std::int32_t seconds) {
  // Rounds to tenths of a minute: 100 seconds give 16.67, then 17, then 1.7.
  std::string minutes = Format("{0}", std::round(seconds / 6.0) / 10);
  if (Language() == "pl") std::ranges::replace(minutes, '.', ',');
  return minutes;
}

}  // namespace Zemlo::DateTexts
