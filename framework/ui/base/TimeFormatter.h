#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

class ILocalization;

// Formats durations for display. Localized parts are omitted if `localization` is null.
namespace TimeFormatter {

constexpr std::int64_t SECONDS_PER_MINUTE = 60;
constexpr std::int64_t SECONDS_PER_HOUR = 3600;
constexpr std::int64_t SECONDS_PER_DAY = 86400;

// "2d 3h": up to `amountOfElements` units, largest first. The last one is omitted if it is 0, unless it is seconds.
std::string FormatToHumanReadable(std::int64_t seconds, int amountOfElements = 2,
                                  ILocalization* localization = nullptr);
// "01:05", "1:05:05", "25:00:00".
std::string StopWatch(std::int64_t seconds);
// "1d 3:05:05".
std::string StopWatchWithDays(std::int64_t seconds, ILocalization* localization = nullptr);

// Device-local time. Timestamps outside the years 1 to 9999 map to the epoch.
using LocalTime = std::chrono::local_seconds;
LocalTime DateFromTimestamp(std::int64_t timestamp);

// "5 minutes ago", in the largest calendar unit. `currentTimestamp` returns Unix seconds and defaults to the device
// clock.
std::string TimeTillNow(std::int64_t timestamp, ILocalization* localization,
                        const std::function<std::int64_t()>& currentTimestamp = {});
std::string TimeTillNow(LocalTime time, ILocalization* localization,
                        const std::function<std::int64_t()>& currentTimestamp = {});

}  // namespace TimeFormatter

// A calendar difference: 31 January to 1 March is one month and one day.
struct DateTimeSpan {
  int Years = 0;
  int Months = 0;
  int Days = 0;
  int Hours = 0;
  int Minutes = 0;

  // The order does not matter.
  static DateTimeSpan CompareDates(TimeFormatter::LocalTime date1, TimeFormatter::LocalTime date2);
  bool operator==(const DateTimeSpan&) const = default;
};

}  // namespace Halvik
