/*
 * Pins down the exact output of the text helpers: number and size formatting, identifier case,
 * Roman numerals, line splitting, UTF-8 repair, rounding, comparing enums by name and the Regex
 * wrapper. Most tests are tables of input and expected text, chosen at the points where the result
 * changes form. The cases are independent and share no state, so one can be added or changed
 * alone.
 */
#include <gtest/gtest.h>

#include "framework/core/util/EnumExtensions.h"
#include "framework/core/util/FloatExtensions.h"
#include "framework/core/util/Regex.h"
#include "framework/core/util/RomanNumerals.h"
#include "framework/core/util/StringExtensions.h"
#include "framework/core/util/StringUtils.h"

namespace Halvik {

using namespace StringUtils;

TEST(StringUtils, ShortensBigNumbers) {
  // Numbers below 10 000 are only grouped. Above that, two decimals are kept and the rest rounds
  // away from zero: 12 341 is 12.341k and becomes 12.35k. The unit is chosen before rounding, so
  // 999 998 shows as 1000k, while 999 999 already counts as a million.
  const std::pair<std::int64_t, std::string_view> cases[] = {
      {0, "0"},
      {9'999, "9 999"},
      {10'000, "10k"},
      {10'001, "10.01k"},
      {12'340, "12.34k"},
      {12'341, "12.35k"},
      {-12'345, "-12.35k"},
      {999'998, "1000k"},
      {999'999, "1M"},
      {1'234'567, "1.24M"},
      {999'999'998, "1000M"},
      {999'999'999, "1B"},
      {1'500'000'000, "1.5B"},
      {999'999'999'999, "1T"},
      {INT64_MIN, "-9223372.04T"},
  };
  for (const auto& [value, text] : cases) EXPECT_EQ(FormatBigNumberWithSymbols(value), text);
}

TEST(StringUtils, GroupsDigitsAndScalesBytes) {
  EXPECT_EQ(FormatLongNumber(-1'234'567), "-1 234 567");
  // The second argument asks for a plus sign, which zero gets too.
  EXPECT_EQ(FormatLongNumber(0, true), "+0");
  EXPECT_EQ(FormatLongNumber(-5, true), "-5");

  // Units are steps of 1024, and kB is written without a space, unlike the larger ones. There is
  // no unit above TB, so -2^63 bytes is 2^23 = 8388608 of them.
  const std::pair<std::int64_t, std::string_view> sizes[] = {
      {1023, "1023"},
      {1024, "1kB"},
      {1536, "1.5kB"},
      {1'572'864, "1.5 MB"},
      {-(1ll << 30), "-1 GB"},
      {1ll << 40, "1 TB"},
      {INT64_MIN, "-8388608 TB"},
  };
  for (const auto& [value, text] : sizes) EXPECT_EQ(BytesToHumanReadable(value), text);
}

TEST(StringUtils, ConvertsIdentifierCase) {
  EXPECT_EQ(CamelCaseToUnderscore("PlayerName"), "Player_Name");
  // A capital starts a new word even after another capital, so an abbreviation falls apart into
  // letters.
  EXPECT_EQ(CamelCaseToUnderscore("ABC"), "A_B_C");
  EXPECT_EQ(UnderscoreToCamelCase("player_name"), "PlayerName");
  EXPECT_EQ(UnderscoreToCamelCase("a__b"), "AB");
  EXPECT_EQ(ToUnderscore("UserID"), "user_i_d");
  EXPECT_EQ(ToUnderscore(""), "");
}

TEST(RomanNumerals, ConvertsNumbers) {
  const std::pair<std::uint32_t, std::string_view> cases[] = {
      {0, ""}, {14, "XIV"}, {1994, "MCMXCIV"}, {3999, "MMMCMXCIX"}, {4000, "MMMM"}};
  for (const auto& [number, text] : cases) EXPECT_EQ(RomanNumerals::ToRoman(number), text);
}

TEST(StringExtensions, SplitsAtEveryKindOfLineEnd) {
  using Lines = std::vector<std::string_view>;
  EXPECT_EQ(SplitByNewLine("a\r\nb\n"), (Lines{"a", "b", ""}));
  // A carriage return followed by a line feed is one line end, but in the opposite order they are
  // two, with an empty line between them.
  EXPECT_EQ(SplitByNewLine("a\n\rb"), (Lines{"a", "", "b"}));
  EXPECT_EQ(SplitByNewLine(""), Lines());
}

TEST(StringExtensions, ReplacesInvalidUtf8) {
  // A broken sequence gives one mark however many bytes it has, while FF and FE, which can't begin
  // a sequence, get one each. The literals are split because a b right after a hex escape would be
  // read as another of its digits.
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"żółw 🎲", "żółw 🎲"},
      {"a\xED\xA0\xBD"
       "b",
       "a|b"},  // half of a surrogate pair
      {"a\xC0\x80"
       "b",
       "a|b"},              // overlong encoding
      {"a\xE2\x82", "a|"},  // truncated
      {"\xFF\xFE", "||"},
  };
  for (const auto& [text, clean] : cases) EXPECT_EQ(GetUTF8OnlyString(text), clean);
}

TEST(StringExtensions, SafeFormatDescribesFormatErrors) {
  EXPECT_EQ(SafeFormat("{0}!", 5), "5!");
  // A missing argument doesn't throw: the result carries the error, the format and the arguments.
  EXPECT_EQ(SafeFormat("{0} {2}", 5, "x"),
            "FormatError => no argument for {2}\n\nstacktrace:\n\n msg:{0} {2} args:5,x");
}

TEST(FloatExtensions, ComparesWithATolerance) {
  // The sum misses 0.3 by about 5.6e-17, which is too much for the default tolerance.
  EXPECT_FALSE(AlmostEquals(0.1 + 0.2, 0.3));
  EXPECT_TRUE(AlmostEquals(0.1 + 0.2, 0.3, 0.1));
  EXPECT_TRUE(AlmostEquals(0.0f, std::numeric_limits<float>::denorm_min()));
}

TEST(FloatExtensions, RoundsHalfToEven) {
  // Two decimals are the default. 0.125 is an exact tie and goes to the even 0.12, whereas 1.005f
  // is stored slightly below 1.005 and so rounds down to 1. A small negative number loses its sign
  // when it rounds to 0.
  const std::pair<std::string, std::string_view> cases[] = {
      {Round(12.5, 0), "12"}, {Round(13.5, 0), "14"},  {Round(0.125), "0.12"}, {Round(1.005f), "1"},
      {Round(-0.001), "0"},   {Round(1e6), "1000000"}, {Round(1e20), "1E+20"},
  };
  for (const auto& [shown, text] : cases) EXPECT_EQ(shown, text);
}

// Arena is 1 here and 7 in Stage, so a comparison by value would fail.
enum class Hall { Lobby, Arena };
enum class Stage { Arena = 7 };
ENUM(Hall, Lobby, Arena);
ENUM(Stage, Arena);

TEST(EnumExtensions, ComparesByName) {
  EXPECT_TRUE(IsSame(Hall::Arena, Stage::Arena));
  EXPECT_FALSE(IsSame(Hall::Lobby, Stage::Arena));
  EXPECT_TRUE(IsSame(Hall::Arena, "Arena"));
  EXPECT_FALSE(IsSame(Hall::Arena, "arena"));
  EXPECT_FALSE(IsSame(Hall::Arena, ""));
}

TEST(Regex, FindsNamedGroups) {
  const Regex pattern("\\[file=(?<asset>\\w+)(\\|url=(?<url>[^\\]]+))?\\]");
  const std::string text = "ż [file=cat|url=http://a/b] and [file=dog]";
  const auto matches = pattern.Matches(text);
  ASSERT_EQ(matches.size(), 2u);
  EXPECT_EQ(matches[0].FindGroupValue("asset"), "cat");
  EXPECT_EQ(matches[0].FindGroupValue("url"), "http://a/b");
  EXPECT_EQ(matches[1].FindGroupValue("asset"), "dog");
  // A group that took no part in the match reads the same as one the pattern doesn't have.
  EXPECT_EQ(matches[1].FindGroupValue("url"), "");
  EXPECT_EQ(matches[1].FindGroupValue("size"), "");
  // Offsets count bytes: the first letter of the text takes two, and an offset in characters would
  // cut one byte too early.
  EXPECT_EQ(text.substr(matches[1].Start()), "[file=dog]");
  EXPECT_EQ(matches[1].End(), text.size());
}

TEST(Regex, HandlesEmptyMatchesAndInvalidInput) {
  // The matches are empty before the first letter, then the x, then empty at the end. Stepping by
  // bytes would add a fourth inside the two-byte letter.
  EXPECT_EQ(Regex("x*").Matches("żx").size(), 3u);
  EXPECT_EQ(Regex("b")
                .Matches("\xFF"
                         "b")
                .size(),
            1u);
  // The nested repeats can split a hundred letters in exponentially many ways before the final b
  // rules out a match, so plain backtracking would not finish.
  const std::string endless = std::string(100, 'a').append(1, 'b');
  EXPECT_FALSE(Regex("(a+)+$").Match(endless));
  EXPECT_THROW(Regex("(a"), std::invalid_argument);
}

}  // namespace Halvik
