#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

class ILocalization;

// Durations as players read them. Without a localization, words are left out.
namespace TimeFormatter {

constexpr std::int64_t SECONDS_PER_MINUTE = 60;
constexpr std::int64_t SECONDS_PER_HOUR = 3600;
constexpr std::int64_t SECONDS_PER_DAY = 86400;

// "2d 3h": from the largest unit on, as many as told; one that is 0 never stands at the end of the full number.
std::string FormatToHumanReadable(std::int64_t seconds, int amountOfElements = 2,
                                  ILocalization* localization = nullptr);
// "01:05", "1:05:05", "25:00:00".
std::string StopWatch(std::int64_t seconds);
// "1d 3:05:05".
std::string StopWatchWithDays(std::int64_t seconds, ILocalization* localization = nullptr);

// By the device's clock and calendar. What lies beyond the years 1 to 9999 is the beginning of 1970.
using LocalTime = std::chrono::local_seconds;
LocalTime DateFromTimestamp(std::int64_t timestamp);

// "5 minutes ago", by the largest unit of the calendar. The clock gives Unix seconds; without one it is the device's.
std::string TimeTillNow(std::int64_t timestamp, ILocalization* localization,
                        const std::function<std::int64_t()>& currentTimestamp = {});
std::string TimeTillNow(LocalTime time, ILocalization* localization,
                        const std::function<std::int64_t()>& currentTimestamp = {});

}  // namespace TimeFormatter

// What lies between two moments as the calendar counts it: from 31 January to 1 March it is a month and a day.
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
