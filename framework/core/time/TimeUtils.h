#pragma once

#include <cstdint>
#include <ctime>
#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

struct TimeZone;

struct TimeUtils {
  // Local date and time; the start of 1970 when no calendar reaches that far.
  static std::tm TimestampToDateTime(std::int64_t timestamp);
  // The same there; the local start of 1970 also for a zone that nobody knows.
  static std::tm TimestampToDateTime(std::int64_t timestamp, const TimeZone& destinationTimeZone);
  // "05:30"; the sign and leftover seconds are dropped, hours may exceed 24.
  static std::string FormatHourMinutesFromSeconds(std::int64_t seconds);
};

}  // namespace Halvik
