#include "framework/core/time/TimeUtils.h"

#include <stdexcept>

#include "engine/base/Format.h"
#include "framework/core/Services.h"

namespace Halvik {

std::tm TimeUtils::TimestampToDateTime(std::int64_t timestamp) {
  constexpr int firstYear = 1, lastYear = 9999;  // those that a date can be written in
  const std::time_t time = timestamp;
  std::tm local{};
  if (localtime_r(&time, &local) != nullptr && local.tm_year + 1900 >= firstYear && local.tm_year + 1900 <= lastYear) {
    return local;
  }
  if (Services::Initialized()) {
    Services::Log()->Exception(std::make_exception_ptr(std::out_of_range("no date is that far away")),
                               {"timestamp: " + std::to_string(timestamp)});
  }
  const std::time_t epoch = 0;
  localtime_r(&epoch, &local);
  return local;
}

std::string TimeUtils::FormatHourMinutesFromSeconds(std::int64_t seconds) {
  // Divided first: the smallest number has no positive one.
  const std::uint64_t minutes = std::abs(seconds / 60);
  return Format("{0:D2}:{1:D2}", minutes / 60, minutes % 60);
}

}  // namespace Halvik
