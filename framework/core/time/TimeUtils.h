#pragma once

#include <cstdint>
#include <ctime>
#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

struct TimeUtils {
  // Local date and time; the start of 1970 when no calendar reaches that far.
  static std::tm TimestampToDateTime(std::int64_t timestamp);
  // "05:30"; the sign and leftover seconds are dropped, hours may exceed 24.
  static std::string FormatHourMinutesFromSeconds(std::int64_t seconds);
};

}  // namespace Halvik
