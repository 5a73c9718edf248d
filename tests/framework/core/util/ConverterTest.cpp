/*
 * Checks how loosely typed input becomes a number, bool, enum, string or time point, and what a
 * failed conversion gives. TryConvert returns an empty optional, ConvertToObject a default value,
 * and ConvertToObjectThrow throws ConversionError, though it answers some input with an empty
 * optional. The digit parsers give 0 for malformed text instead of reporting it. The main table
 * turns results into text through As, so that values of different types share one comparison.
 */
#include <gtest/gtest.h>

#include "framework/core/util/Converter.h"
#include "framework/core/util/DateTimeText.h"

namespace Halvik {

// The one-byte underlying type limits the numbers that convert: 7 has no name but fits, while 256
// doesn't fit and fails.
enum class Paint : std::uint8_t { None, Red = 1, Green = 2 };
ENUM(Paint, None, Red, Green);

// Returns the converted value as text, or "-" on failure.
template <class T>
static std::string As(const Converter::Value& data) {
  const std::optional<T> result = Converter::TryConvert<T>(data);
  return result ? TextOf(*result) : "-";
}

TEST(Converter, ConvertsLooselyTypedValues) {
  struct Case {
    std::string Converted;
    std::string Wanted;
  };
  // Fractions round half to even on the way to an integer: 12.5 gives 12 and 13.5 gives 14. A
  // number outside the target's range fails, as 300 does for a byte, but -0.4 rounds to 0 and
  // passes. Group commas are accepted for double and refused for integers. A list of enum names is
  // combined, so Red (1) and Green (2) make 3.
  const Case cases[] = {
      // Strings
      {As<std::int32_t>(" +12 "), "12"},
      {As<std::int32_t>("12.5"), "-"},
      {As<std::int32_t>("1,200"), "-"},
      {As<std::int32_t>("--5"), "-"},
      {As<std::int32_t>(""), "-"},
      {As<std::int32_t>("2147483648"), "-"},
      {As<std::int64_t>("-9223372036854775808"), "-9223372036854775808"},
      {As<std::uint64_t>("18446744073709551615"), "18446744073709551615"},
      {As<std::uint64_t>("-1"), "-"},
      {As<float>("1.5"), "1.5"},
      {As<double>(" -1,234.5e1 "), "-12345"},
      {As<double>("-Infinity"), "-Infinity"},
      {As<double>("1.5x"), "-"},
      {As<bool>(" TRUE "), "True"},
      {As<bool>("1"), "-"},
      // Numbers and booleans
      {As<std::int32_t>(12.5), "12"},
      {As<std::int32_t>(13.5f), "14"},
      {As<std::int32_t>(std::numeric_limits<double>::quiet_NaN()), "-"},
      {As<std::uint64_t>(0x1p64), "-"},
      {As<std::uint8_t>(300), "-"},
      {As<std::uint8_t>(-0.4), "0"},
      {As<float>(1e300), "Infinity"},
      {As<bool>(0.5), "True"},
      {As<std::int32_t>(true), "1"},
      {As<std::string>(1000000.0), "1000000"},
      {As<std::string>(false), "False"},
      {As<std::string>(FormatArgument()), "-"},
      // Enumerations
      {As<Paint>("green"), "Green"},
      {As<Paint>("Red, Green"), "3"},
      {As<Paint>(2), "Green"},
      {As<Paint>("7"), "7"},
      {As<Paint>("256"), "-"},
      {As<Paint>("Blue"), "-"},
      {As<Paint>(""), "-"},
      {As<std::string>(Paint::Red), "Red"},
      {As<std::int32_t>(Paint::Green), "2"},
      {As<bool>(Paint::None), "False"},
  };
  for (std::size_t i = 0; i < std::size(cases); ++i) EXPECT_EQ(cases[i].Converted, cases[i].Wanted) << "case " << i;
}

TEST(Converter, ReturnsADefaultOrThrowsOnFailure) {
  EXPECT_EQ(Converter::ConvertToObject<std::int64_t>("abc"), 0);
  EXPECT_THROW(Converter::ConvertToObjectThrow<std::uint8_t>(300), ConversionError);
  EXPECT_THROW(Converter::ConvertToObjectThrow<Paint>("Blue"), ConversionError);
  EXPECT_THROW(Converter::ConvertToObjectThrow<std::int32_t>(FormatArgument()), ConversionError);
  EXPECT_EQ(Converter::ConvertToObjectThrow<Paint>(""), std::nullopt);
  // An argument without a value throws for an integer, as above, but gives an empty result for a
  // string.
  EXPECT_EQ(Converter::ConvertToObjectThrow<std::string>(FormatArgument()), std::nullopt);
}

TEST(Converter, UnsafeConvertParsesDigitsOnly) {
  EXPECT_EQ(Converter::UnsafeConvertUInt("0042"), 42u);
  for (std::string_view wrong : {"", "-1", " 1", "1.0", "4294967296"}) {
    EXPECT_EQ(Converter::UnsafeConvertUInt(wrong), 0u) << wrong;
  }
  // The value wraps at 2^32, so 4294967297 gives 1. The 0 for 4294967296 above is the same wrap,
  // not a rejection.
  EXPECT_EQ(Converter::UnsafeConvertUInt("4294967297"), 1u);
  EXPECT_EQ(Converter::UnsafeConvertULong("18446744073709551615"), UINT64_MAX);
}

TEST(Converter, RoundTripsTimePoints) {
  using namespace std::chrono;
  using Moment = system_clock::time_point;
  const Moment moment = sys_days(2024y / 2 / 29) + 23h + 5min + 9s + 120ms;
  EXPECT_EQ(DateTimeText(moment), "2024-02-29T23:05:09.12Z");
  EXPECT_EQ(Converter::TryConvert<Moment>(DateTimeText(moment)), moment);
  // 01:05 in a zone two hours ahead of UTC is 23:05 on the day before, which is the leap day
  // above.
  EXPECT_EQ(Converter::TryConvert<Moment>("2024-03-01 01:05:09.12+02:00"), moment);
  EXPECT_EQ(Converter::TryConvert<Moment>("2024-02-29"), Moment(sys_days(2024y / 2 / 29)));
  for (std::string_view wrong : {"", "2023-02-29", "2024-02-29T24:00", "2024-02-29T23:05:09.", "2024-02-29x"}) {
    EXPECT_EQ(Converter::TryConvert<Moment>(wrong), std::nullopt) << wrong;
  }
  EXPECT_EQ(Converter::TryConvert<Moment>(5), std::nullopt);
}

}  // namespace Halvik
