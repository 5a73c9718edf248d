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

  // Local time as written in a language: "2:05 PM" in "en", "14:05" in "pl".
  static std::string FormatShortTime(std::int64_t timestamp, const std::string& language);
  // With an ICU pattern: "dd MMMM" gives "11 June".
  static std::string FormatDate(std::int64_t timestamp, const std::string& pattern, const std::string& language);
};

}  // namespace Halvik
