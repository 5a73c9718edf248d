#pragma once

#include <cstdint>
#include <ctime>
#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

struct TimeZone;

struct TimeUtils {
  // Converts to local time. Returns the epoch if the timestamp is out of range.
  static std::tm TimestampToDateTime(std::int64_t timestamp);
  // Converts to the given zone. Also returns the local epoch if the zone is unknown.
  static std::tm TimestampToDateTime(std::int64_t timestamp, const TimeZone& destinationTimeZone);
  // "05:30"; the sign and leftover seconds are dropped, hours may exceed 24.
  static std::string FormatHourMinutesFromSeconds(std::int64_t seconds);
};

}  // namespace Halvik
