/*
 * Checks the choice of plural and gender forms by running a table of language, text and argument
 * through a formatter. The formatter asks a callback for the language, and the form it selects has
 * its brackets replaced by the argument.
 */
#include <gtest/gtest.h>

#include "framework/ui/text/SmartStringsFormatter.h"

namespace Halvik {

struct FormatCase {
  std::string_view Language;
  std::string_view Text;
  FormatArgument Argument;
  std::string_view Expected;
};

TEST(SmartStringsFormatter, SelectsPluralAndGenderForms) {
  constexpr std::string_view coins = "{0:plural:[] coin|[] coins}";
  // The forms are for one, few, many and fractions: 1 takes the first, 22 the second, 12 and 21
  // the third and 0.5 the last.
  constexpr std::string_view polish = "{0:plural:[] moneta|[] monety|[] monet|[] monety}";
  constexpr std::string_view russian = "{0:plural:a|b|c}";
  // Text that reads as a number selects a form too, even with spaces or more digits than an
  // integer holds; other text is shown unchanged. The number 9007199254740993 is 2^53 + 1, which a
  // double cannot hold, so it must not be converted to one.
  const FormatCase cases[] = {
      {"en", coins, 1, "1 coin"},
      {"en", coins, 0, "0 coins"},
      {"en", coins, 1.5, "1.5 coins"},
      {"en", coins, "12.35k", "12.35k"},
      {"pl", polish, "1 234 567", "1 234 567 monet"},
      {"en", "{0:plural:none|one|[] and []}", 3, "3 and 3"},
      {"en", "{0:plural:less|none|one|more}", -1, "less"},
      {"en", "{0:plural:less|none|one|more}", -0.5, "less"},
      {"en", coins, "1.00", "1.00 coin"},
      {"en", coins, "NaN", "NaN"},
      {"en", coins, "-", "-"},
      {"fr", coins, 0, "0 coin"},
      {"tr", coins, 2, "2 coins"},
      {"pl", polish, 1, "1 moneta"},
      {"pl", polish, 22, "22 monety"},
      {"pl", polish, 12, "12 monet"},
      {"pl", polish, 21, "21 monet"},
      {"pl", polish, 9007199254740993, "9007199254740993 monety"},
      {"pl", polish, 0.5, "0.5 monety"},
      {"ru", russian, "1000000000000000000000000021", "a"},
      {"ru", russian, 21, "a"},
      {"ru", russian, 22, "b"},
      {"ru", russian, 12, "c"},
      {"es", "{0:plural:a|b|c}", 2'000'000, "b"},
      {"ja", coins, 5, "5 coin"},
      {"en", "{0:gender:he|she}", 1, "she"},
      {"en", "{0:gender:he|she}", 2, ""},
      {"en", "{0:GENDER:he|she}", "x", "x"},
      {"en", "{0:N2} {{0}}", 3.14159, "3.14159 {0}"},
  };
  for (const FormatCase& one : cases) {
    const SmartStringsFormatter formatter([&] { return std::string(one.Language); });
    EXPECT_EQ(formatter.Format(one.Text, {&one.Argument, 1}), one.Expected) << one.Language << " " << one.Text;
  }
  // A placeholder beyond the arguments is an error, and so is an argument without a value.
  EXPECT_THROW(SmartStringsFormatter({}).Format("{0} {1}", {&cases[0].Argument, 1}), FormatError);
  const FormatArgument nothing;
  EXPECT_THROW(SmartStringsFormatter({}).Format("{0}", {&nothing, 1}), FormatError);
  EXPECT_TRUE(SmartStringsFormatter::ContainsSmartFormat(coins));
}

}  // namespace Halvik
