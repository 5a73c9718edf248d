/*
 * Checks the texts made from durations, from the time elapsed since a timestamp and from the
 * calendar distance between two dates. Texts come from a small map, and elapsed time is measured
 * against a fixed current time, so these results do not depend on when the tests run.
 */
#include "framework/ui/base/TimeFormatter.h"
#include "tests/framework/ui/ViewTest.h"

namespace Halvik {

using namespace std::chrono;

class TimeFormatterTest : public testing::Test {
 protected:
  TimeFormatterTest() {
    Localization.Texts = {{"GENERIC_DAYS_FORMAT", "{0}d"},
                          {"GENERIC_HOURS_FORMAT", "{0}h"},
                          {"GENERIC_MINUTES_FORMAT", "{0}m"},
                          {"GENERIC_SECONDS_FORMAT", "{0}s"},
                          {"T_AGO_FORMATTED", "{0} ago"},
                          {"T_NOW", "now"},
                          {"T_MINUTE", "a minute"},
                          {"T_DAYS", "{0} days"},
                          {"T_MINUTES", "{0} minutes"},
                          {"T_HOUR", "an hour"},
                          {"T_HOURS", "{0} hours"},
                          {"T_DAY", "a day"},
                          {"T_MONTH", "a month"},
                          {"T_MONTHS", "{0} months"},
                          {"T_YEAR", "a year"},
                          {"T_YEARS", "{0} years"}};
  }
  TestLocalization Localization;
};

TEST_F(TimeFormatterTest, FormatsDurations) {
  // Units limits how many units are shown, counted from the largest that is not zero. A zero in
  // the last place is dropped unless it is seconds: a day and 30 minutes in two units is "1d", but
  // five minutes is "5m 0s". Zeros in between stay, as in "2d 0h 5m".
  constexpr int Minute = 60, Hour = 3600, Day = 86400;
  const struct {
    int Seconds;
    int Units;
    std::string_view Expected;
  } cases[] = {
      {2 * Day + 3 * Hour + 4 * Minute, 2, "2d 3h"},
      {Day + 30 * Minute, 2, "1d"},
      {Hour + 7, 2, "1h"},
      {5 * Minute, 2, "5m 0s"},
      {45, 2, "45s"},
      {0, 2, "0s"},
      {-90, 2, "-1m 30s"},
      {5 * Minute + 3, 1, "5m"},
      {2 * Day + 5 * Minute, 3, "2d 0h 5m"},
      {2 * Day + 5 * Minute, 2, "2d"},
      {Day, 4, "1d 0h 0m 0s"},
  };
  for (const auto& row : cases) {
    EXPECT_EQ(TimeFormatter::FormatToHumanReadable(row.Seconds, row.Units, &Localization), row.Expected);
  }
  EXPECT_EQ(TimeFormatter::StopWatch(65), "01:05");
  EXPECT_EQ(TimeFormatter::StopWatch(-65), "-01:05");
  // Hours run on past 24, since this variant has no days.
  EXPECT_EQ(TimeFormatter::StopWatch(90000), "25:00:00");
  // 97505 is one day of 86400 plus 11105 seconds, which is 3:05:05. With no hours left over, only
  // minutes and seconds follow the day.
  EXPECT_EQ(TimeFormatter::StopWatchWithDays(97505, &Localization), "1d 3:05:05");
  EXPECT_EQ(TimeFormatter::StopWatchWithDays(86400, &Localization), "1d 00:00");
}

TEST_F(TimeFormatterTest, FormatsElapsedTime) {
  const auto ago = [&](std::int64_t seconds) {
    return TimeFormatter::TimeTillNow(1'700'000'000 - seconds, &Localization, [] { return 1'700'000'000; });
  };
  // Add half a day so that daylight saving changes cannot alter the day count.
  const auto days = [](std::int64_t count) { return count * 86400 + 43200; };
  // Units are cut off, not rounded: 3599 seconds are 59 minutes. The negative row lies in the
  // future and is worded like the past.
  const std::pair<std::int64_t, std::string_view> cases[] = {
      {59, "now"},
      {60, "a minute ago"},
      {3599, "59 minutes ago"},
      {3600, "an hour ago"},
      {7200, "2 hours ago"},
      {days(1), "a day ago"},
      {-days(3), "3 days ago"},
      {days(45), "a month ago"},
      {days(100), "3 months ago"},
      {days(400), "a year ago"},
      {days(800), "2 years ago"},
  };
  for (const auto& [seconds, expected] : cases) EXPECT_EQ(ago(seconds), expected);
  // Two to the power of 60 seconds is far outside the range of usable dates, and the current time
  // is expected in its place.
  EXPECT_EQ(TimeFormatter::DateFromTimestamp(std::int64_t{1} << 60), TimeFormatter::LocalTime());
}

TEST_F(TimeFormatterTest, ComputesCalendarDifferences) {
  const auto day = [](int y, int m, int d) { return local_days(year(y) / m / d) + seconds(0); };
  // A month after January 31 is cut to February 28, and one more day reaches March 1.
  EXPECT_EQ(DateTimeSpan::CompareDates(day(2023, 1, 31), day(2023, 3, 1)), (DateTimeSpan{.Months = 1, .Days = 1}));
  // The later date comes first here, and the result is still positive. A year after February 29
  // counts as complete on February 28.
  EXPECT_EQ(DateTimeSpan::CompareDates(day(2025, 2, 28), day(2024, 2, 29)), (DateTimeSpan{.Years = 1}));
  EXPECT_EQ(DateTimeSpan::CompareDates(day(2023, 1, 1) + hours(5) + minutes(59), day(2023, 1, 1)),
            (DateTimeSpan{.Hours = 5, .Minutes = 59}));
}

}  // namespace Halvik
