/*
 * Turns second counts and dates into text for display. The duration functions split a number of
 * seconds arithmetically, and WithSign lets them work on absolute values. TimeTillNow compares
 * calendar dates instead: DateTimeSpan::CompareDates splits the difference between two
 * device-local times, and the largest unit that is not 0 becomes the text. Unit names come from
 * the localization that the caller passes in.
 */
#include "framework/ui/base/TimeFormatter.h"

#include "engine/base/Format.h"
#include "engine/stepping/DeviceClock.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/ui/text/ILocalization.h"
#include "framework/ui/text/LocalizationTags.h"

namespace Halvik {

using namespace std::chrono;
namespace Tags = LocalizationTags;

namespace {

struct Unit {
  std::string_view Tag;
  std::int64_t Seconds;
  std::int64_t Limit;  // count per next larger unit
};
// Days have no larger unit, so the limit is high enough that the remainder never cuts them.
constexpr Unit Days{Tags::GENERIC_DAYS_FORMAT, TimeFormatter::SECONDS_PER_DAY,
                    std::numeric_limits<std::int64_t>::max()};
constexpr Unit Units[] = {Days,
                          {Tags::GENERIC_HOURS_FORMAT, TimeFormatter::SECONDS_PER_HOUR, 24},
                          {Tags::GENERIC_MINUTES_FORMAT, TimeFormatter::SECONDS_PER_MINUTE, 60},
                          {Tags::GENERIC_SECONDS_FORMAT, 1, 60}};

std::string GetFormattedTimeSpan(const Unit& unit, std::int64_t count, ILocalization* localization) {
  const FormatArgument argument = count;
  return localization == nullptr ? "" : localization->Translate(unit.Tag, {&argument, 1});
}

std::string FormatTimeAgo(const std::string& time, ILocalization& localization) {
  const FormatArgument argument = time;
  return localization.Translate(Tags::AGO, {&argument, 1});
}

std::string TwoDigits(std::int64_t number) {
  return Format("{0:D2}", number);
}

// Formats a negative duration as its absolute value with a minus sign.
template <class F>
std::string WithSign(std::int64_t seconds, F format) {
  // The callback never has to divide a negative number: -65 is formatted as 65, which makes the
  // stopwatch text "-01:05".
  return seconds < 0 ? "-" + format(-seconds) : format(seconds);
}

// Clamps the day to the end of a shorter month.
TimeFormatter::LocalTime AddMonths(TimeFormatter::LocalTime time, int count) {
  const auto day = floor<std::chrono::days>(time);
  year_month_day date = year_month_day(day) + months(count);
  // 31 January plus one month gives 31 February, which does not exist and becomes the 28th or
  // 29th.
  if (!date.ok()) date = date.year() / date.month() / last;
  return local_days(date) + (time - day);
}

}  // namespace

std::string TimeFormatter::FormatToHumanReadable(std::int64_t seconds, int amountOfElements,
                                                 ILocalization* localization) {
  return WithSign(seconds, [&](std::int64_t left) {
    std::string text;
    int written = 0;
    for (const Unit& unit : Units) {
      // For 93784 seconds the counts are 1, 2, 3 and 4; the hours, for example, are 26 % 24 = 2.
      // Two elements show the days and the hours.
      const std::int64_t count = left / unit.Seconds % unit.Limit;
      const bool isLast = unit.Seconds == 1;
      // Skips leading zeros, but not the seconds, so that a duration of 0 still shows a unit.
      if (written == 0 && count == 0 && !isLast) continue;
      if (written > 0 && written >= amountOfElements) break;
      // One day and five minutes with two elements shows just the day, as the hours are 0. 60
      // seconds shows the minute and 0 seconds.
      if (written > 0 && written == amountOfElements - 1 && count == 0 && !isLast) break;
      if (written++ > 0) text += ' ';
      text += GetFormattedTimeSpan(unit, count, localization);
    }
    return text;
  });
}

std::string TimeFormatter::StopWatch(std::int64_t seconds) {
  return WithSign(seconds, [](std::int64_t left) {
    const std::string hours = left < SECONDS_PER_HOUR ? "" : std::to_string(left / SECONDS_PER_HOUR) + ":";
    return hours + TwoDigits(left / SECONDS_PER_MINUTE % 60) + ":" + TwoDigits(left % 60);
  });
}

std::string TimeFormatter::StopWatchWithDays(std::int64_t seconds, ILocalization* localization) {
  return WithSign(seconds, [&](std::int64_t left) {
    if (left < SECONDS_PER_DAY) return StopWatch(left);
    // 97505 seconds are one day and 11105 seconds, and the latter become 3:05:05.
    return GetFormattedTimeSpan(Days, left / SECONDS_PER_DAY, localization) + " " + StopWatch(left % SECONDS_PER_DAY);
  });
}

TimeFormatter::LocalTime TimeFormatter::DateFromTimestamp(std::int64_t timestamp) {
  // Leaves out a day at each end of the range, so that the shift to local time stays within the
  // years 1 to 9999.
  constexpr sys_seconds first = sys_days(year(1) / 1 / 2), end = sys_days(year(9999) / 12 / 31);
  if (const sys_seconds time{seconds(timestamp)}; time < first || time >= end) return {};
  const std::tm date = TimeUtils::TimestampToDateTime(timestamp);
  const local_days day(year(date.tm_year + 1900) / (date.tm_mon + 1) / date.tm_mday);
  return day + hours(date.tm_hour) + minutes(date.tm_min) + seconds(date.tm_sec);
}

DateTimeSpan DateTimeSpan::CompareDates(TimeFormatter::LocalTime date1, TimeFormatter::LocalTime date2) {
  const auto [from, to] = std::minmax(date1, date2);
  // Each step is counted from the start, not from the previous step, so a clamped day does not
  // stick: 31 January plus two months is 31 March, not the 28th.
  const auto count = [&to = to](TimeFormatter::LocalTime start, int monthsEach) {
    int steps = 0;
    while (AddMonths(start, (steps + 1) * monthsEach) <= to) ++steps;
    return steps;
  };
  DateTimeSpan span;
  span.Years = count(from, 12);
  const auto afterYears = AddMonths(from, span.Years * 12);
  span.Months = count(afterYears, 1);
  const hh_mm_ss rest(to - AddMonths(afterYears, span.Months));
  // The hours are not limited to a day: 53 hours are 2 days and 5 hours. Seconds are dropped.
  span.Days = static_cast<int>(rest.hours().count() / 24);
  span.Hours = static_cast<int>(rest.hours().count() % 24);
  span.Minutes = static_cast<int>(rest.minutes().count());
  return span;
}

std::string TimeFormatter::TimeTillNow(std::int64_t timestamp, ILocalization* localization,
                                       const std::function<std::int64_t()>& currentTimestamp) {
  return TimeTillNow(DateFromTimestamp(timestamp), localization, currentTimestamp);
}

std::string TimeFormatter::TimeTillNow(LocalTime time, ILocalization* localization,
                                       const std::function<std::int64_t()>& currentTimestamp) {
  if (localization == nullptr) return {};
  const std::int64_t now = currentTimestamp ? currentTimestamp() : DeviceClock::UnixSeconds();
  const auto span = DateTimeSpan::CompareDates(time, DateFromTimestamp(now));
  const struct {
    int Count;
    std::string_view One;
    std::string_view Many;
  } rows[] = {{span.Years, Tags::YEAR, Tags::YEARS},
              {span.Months, Tags::MONTH, Tags::MONTHS},
              {span.Days, Tags::DAY, Tags::DAYS},
              {span.Hours, Tags::HOUR, Tags::HOURS},
              {span.Minutes, Tags::MINUTE, Tags::MINUTES}};
  for (const auto& row : rows) {
    // The first count that is not 0 decides: 90 minutes are reported as one hour, in the form
    // without a parameter. If all are 0, less than a minute has passed.
    if (row.Count == 0) continue;
    const FormatArgument count = row.Count;
    const std::string unit =
        row.Count == 1 ? localization->Translate(row.One) : localization->Translate(row.Many, {&count, 1});
    return FormatTimeAgo(unit, *localization);
  }
  return localization->Translate(Tags::NOW);
}

}  // namespace Halvik
