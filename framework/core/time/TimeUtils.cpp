/*
 * Turns Unix timestamps in seconds into calendar fields and localized text. A timestamp outside
 * the accepted range is replaced by the local epoch instead of raising an error. Text comes from
 * ICU formats cached per thread; they run in GMT on a timestamp already shifted by the local
 * offset, so the text agrees with the fields from localtime_r.
 */
#include "framework/core/time/TimeUtils.h"

#include <map>
#include <memory>
#include <optional>
#include <stdexcept>

#include <unicode/datefmt.h>
#include <unicode/smpdtfmt.h>
#include <unicode/timezone.h>

#include "engine/base/Format.h"
#include "framework/core/Services.h"
#include "framework/core/time/TimeZone.h"

namespace Halvik {

namespace {

// The years 1 to 9999.
bool HasDate(std::int64_t timestamp) {
  return timestamp >= -62'135'596'800 && timestamp <= 253'402'300'799;
}

// localtime_r fills the caller's struct, so threads share no buffer. It also sets tm_gmtoff, which
// FormatLocal needs.
std::tm LocalTime(std::time_t time) {
  std::tm local{};
  localtime_r(&time, &local);
  return local;
}

// Logs instead of throwing, and stays silent until the services are initialized.
std::tm Refuse(std::int64_t timestamp, const std::string& why) {
  if (Services::Initialized()) {
    Services::Log()->Exception(std::make_exception_ptr(std::out_of_range(why)),
                               {"timestamp: " + std::to_string(timestamp)});
  }
  return LocalTime(0);
}

using DateFormatPtr = std::unique_ptr<icu::DateFormat>;

DateFormatPtr MakeFormat(const std::optional<std::string>& pattern, const icu::Locale& locale) {
  if (!pattern) return DateFormatPtr(icu::DateFormat::createTimeInstance(icu::DateFormat::kShort, locale));
  UErrorCode status = U_ZERO_ERROR;
  auto format = std::make_unique<icu::SimpleDateFormat>(icu::UnicodeString::fromUTF8(*pattern), locale, status);
  return U_FAILURE(status) != 0 ? nullptr : std::move(format);
}

// Without a pattern, the format is that of a short time. Returns null for an invalid pattern. Formats are kept, because
// making one takes longer than using it, and are not thread-safe.
icu::DateFormat* FindFormat(const std::optional<std::string>& pattern, const std::string& language) {
  // One map per thread makes locking unnecessary. The null for an invalid pattern is kept too, so
  // that pattern is not parsed again.
  static thread_local std::map<std::pair<std::optional<std::string>, std::string>, DateFormatPtr> formats;
  const auto [found, isNew] = formats.try_emplace({pattern, language});
  if (isNew) {
    found->second = MakeFormat(pattern, icu::Locale(language.c_str()));
    // FormatLocal adds the local offset itself; any other zone here would shift the time twice.
    if (found->second != nullptr) found->second->setTimeZone(*icu::TimeZone::getGMT());
  }
  return found->second.get();
}

std::string FormatLocal(std::int64_t timestamp, icu::DateFormat* format) {
  if (format == nullptr) return {};
  const std::tm local = TimeUtils::TimestampToDateTime(timestamp);
  // A refused timestamp was replaced by the epoch above, so the offset must be added to 0 as well.
  // With a tm_gmtoff of 3600, 0 becomes 3600 and reads as 01:00.
  const std::int64_t shown = HasDate(timestamp) ? timestamp : 0;
  icu::UnicodeString text;
  format->format(static_cast<double>(shown + local.tm_gmtoff) * 1000, text);
  text.findAndReplace(u"\u202F", u" ");  // a narrow space, which many fonts lack
  std::string utf8;
  return text.toUTF8String(utf8);
}

}  // namespace

std::tm TimeUtils::TimestampToDateTime(std::int64_t timestamp) {
  return HasDate(timestamp) ? LocalTime(timestamp) : Refuse(timestamp, "timestamp out of range");
}

std::tm TimeUtils::TimestampToDateTime(std::int64_t timestamp, const TimeZone& destinationTimeZone) {
  if (!HasDate(timestamp)) return TimestampToDateTime(timestamp);
  const std::unique_ptr<icu::TimeZone> zone(
      icu::TimeZone::createTimeZone(icu::UnicodeString::fromUTF8(destinationTimeZone.Id)));
  // ICU returns its unknown zone, not null, for an identifier it does not recognise.
  if (*zone == icu::TimeZone::getUnknown()) return Refuse(timestamp, "unknown " + destinationTimeZone.ToString());
  std::int32_t offsetMs = 0, daylightSavingMs = 0;
  UErrorCode status = U_ZERO_ERROR;
  // The false marks the input as UTC, not wall time. Warsaw in June gives 3,600,000 ms twice, 7200
  // seconds in all.
  zone->getOffset(static_cast<double>(timestamp) * 1000, false, offsetMs, daylightSavingMs, status);
  const std::time_t shifted = timestamp + (offsetMs + daylightSavingMs) / 1000;
  std::tm there{};
  gmtime_r(&shifted, &there);
  return there;
}

// 5430 seconds are 90 minutes, which split into 1 and 30: "01:30".
std::string TimeUtils::FormatHourMinutesFromSeconds(std::int64_t seconds) {
  // Divide first: the absolute value of INT64_MIN overflows.
  const std::uint64_t minutes = std::abs(seconds / 60);
  return Format("{0:D2}:{1:D2}", minutes / 60, minutes % 60);
}

std::string TimeUtils::FormatShortTime(std::int64_t timestamp, const std::string& language) {
  return FormatLocal(timestamp, FindFormat({}, language));
}

std::string TimeUtils::FormatDate(std::int64_t timestamp, const std::string& pattern, const std::string& language) {
  return FormatLocal(timestamp, FindFormat(pattern, language));
}

}  // namespace Halvik
