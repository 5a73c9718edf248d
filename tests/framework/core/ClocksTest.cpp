/*
 * Tests the frame counter and the conversion of timestamps into text and calendar fields. The
 * expected values either do not depend on the time zone of the machine or are corrected for it.
 */
#include <thread>

#include "framework/core/time/TimeUtils.h"
#include "framework/core/time/TimeZone.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

TEST(FrameCountProvider, NegatesTheFrameOnOtherThreads) {
  // The supplied function is read on Tick, so the count is 0 until then. Other threads see the
  // same count negated, here -120.
  FrameCountProvider frames([] { return 120; });
  EXPECT_EQ(frames.GetFrameCount(), 0);
  frames.Tick();
  EXPECT_EQ(frames.GetFrameCount(), 120);
  std::int32_t elsewhere = 0;
  std::jthread([&] { elsewhere = frames.GetFrameCount(); }).join();
  EXPECT_EQ(elsewhere, -120);
}

TEST(TimeUtils, FormatsHoursAndMinutes) {
  // The sign is dropped, seconds are cut off and hours run past 24: 35999 s is 9 h 59 min 59 s and
  // gives "09:59". INT64_MIN has no positive counterpart in 64 bits, so it tests how the sign is
  // removed.
  const std::pair<std::int64_t, const char*> cases[] = {
      {0, "00:00"},     {59, "00:00"},    {5400, "01:30"},    {-5400, "01:30"},
      {35999, "09:59"}, {90000, "25:00"}, {360000, "100:00"}, {INT64_MIN, "2562047788015215:30"},
  };
  for (auto [seconds, text] : cases) EXPECT_EQ(TimeUtils::FormatHourMinutesFromSeconds(seconds), text);
}

TEST(TimeUtils, FormatsDatesAsTheLanguageWritesThem) {
  const std::int64_t utc = 1'749'650'700;  // 11 June 2025, 14:05
  // Takes away the machine's offset so that its local clock shows 14:05. With an offset of 7200 s
  // the timestamp is moved back by two hours.
  const std::int64_t local = utc - TimeUtils::TimestampToDateTime(utc).tm_gmtoff;
  EXPECT_EQ(TimeUtils::FormatShortTime(local, "en"), "2:05 PM");
  EXPECT_EQ(TimeUtils::FormatShortTime(local, "pl"), "14:05");
  EXPECT_EQ(TimeUtils::FormatDate(local, "d MMMM", "pl"), "11 czerwca");
  EXPECT_EQ(TimeUtils::FormatDate(local, "d MMMM yyyy", "en"), "11 June 2025");
}

using TimeUtilsTest = CoreTest;

TEST_F(TimeUtilsTest, ReturnsTheEpochForOutOfRangeTimestamps) {
  EXPECT_EQ(TimeUtils::TimestampToDateTime(1'700'000'000).tm_year, 123);
  Logged();
  // Years count from 1900. West of Greenwich the epoch still falls in 1969, so 69 is accepted as
  // well.
  EXPECT_LE(TimeUtils::TimestampToDateTime(INT64_MAX).tm_year, 70);
  EXPECT_TRUE(Logged().starts_with("EXCEPTION INFO: timestamp: 9223372036854775807\n[EXCEPTION] "));
}

TEST_F(TimeUtilsTest, ConvertsToAnotherTimeZone) {
  const TimeZone warsaw{.Id = "Europe/Warsaw"};
  // The timestamp is 22:13 UTC, one hour less than winter time in Warsaw. The next is 04:26 UTC,
  // and summer time adds two hours.
  EXPECT_EQ(TimeUtils::TimestampToDateTime(1'700'000'000, warsaw).tm_hour, 23);
  EXPECT_EQ(TimeUtils::TimestampToDateTime(1'690'000'000, warsaw).tm_hour, 6) << "in summer";
  EXPECT_LE(TimeUtils::TimestampToDateTime(1'700'000'000, {.Id = "Nowhere"}).tm_year, 70);
  EXPECT_TRUE(Logged().starts_with("EXCEPTION INFO: timestamp: 1700000000\n[EXCEPTION] "));
}

}  // namespace
}  // namespace Halvik
