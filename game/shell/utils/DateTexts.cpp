#include "game/shell/utils/DateTexts.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "framework/core/time/TimeUtils.h"
#include "game/config/texts/ClientStrings.h"
#include "game/flow/GameServices.h"

namespace Zemlo::DateTexts {

namespace {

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

std::string FullDate(std::int64_t timestamp) {
  return TimeUtils::FormatDate(timestamp, "dd MMMM yyyy", Language());
}

std::string Minutes(std::int32_t seconds) {
  std::string minutes = Format("{0}", seconds / 60.0);
  if (Language() == "pl") std::ranges::replace(minutes, '.', ',');
  return minutes;
}

}  // namespace Zemlo::DateTexts
