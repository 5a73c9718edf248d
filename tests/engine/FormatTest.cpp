/*
 * Checks Format against expected texts for alignment, number formats, enums and broken patterns,
 * and FormatList with a callback for formats of the caller's own. Arguments are chosen by index. A
 * pattern that cannot be filled throws FormatError instead of giving partial text.
 */
#include <gtest/gtest.h>

#include "engine/base/Enum.h"
#include "engine/base/Format.h"

namespace Engine {

enum class Metal { Tin = 1, Gold };
ENUM(Metal, Tin, Gold);

TEST(Format, FillsPlaceholders) {
  struct Case {
    std::string Shown;
    std::string Wanted;
  };
  // Width counts characters, not bytes: żuk has four bytes in UTF-8 but gets three spaces to reach
  // 6. 1.25 with one decimal gives 1.2. The long integer is above 2 to the power of 53, so a
  // detour through double would lose its last digit. An enum value without a name is shown as its
  // number.
  const Case cases[] = {
      {Format("{0} of {1}", 3, "five"), "3 of five"},
      {Format("{{{0}}}", -5), "{-5}"},
      {Format("[{0,6}|{0,-6}]", "żuk"), "[   żuk|żuk   ]"},
      {Format("{0:D2}:{1:D2}", 7, 125), "07:125"},
      {Format("{0:F1} {1:N2} {2:N0}", 1.25f, 1234567.891, std::int64_t{-9007199254740993}),
       "1.2 1,234,567.89 -9,007,199,254,740,993"},
      {Format("{0:X4} {1} {2}", 255, true, 0.1f), "00FF True 0.1"},
      {Format("none: '{0}'", FormatArgument()), "none: ''"},
      {Format("{0} {1} {2} {3}", 1000000.0, 100000.0f, -0.0, 1e20), "1000000 100000 0 1E+20"},
      {Format("{0} {1}", Metal::Gold, static_cast<Metal>(7)), "Gold 7"},
  };
  for (const Case& one : cases) EXPECT_EQ(one.Shown, one.Wanted);
  // One argument is given, so index 1 is already out of range. The others have an unclosed or lone
  // brace, a bad index, an empty width or an unknown format.
  for (std::string_view broken : {"{1}", "{0", "0}", "{x}", "{0,}", "{0:Q}", "{-1}"}) {
    EXPECT_THROW(Format(broken, 1), FormatError) << broken;
  }
}

TEST(Format, PassesCustomFormatsToTheCallback) {
  const FormatArgument arguments[] = {2};
  // Everything after the first colon reaches the callback as one format, including further colons
  // and the inner braces.
  EXPECT_EQ(FormatList("{0:plural:{} coin|{} coins}!", arguments,
                       [](const FormatArgument& argument, std::string_view format, std::string& out) {
                         out = TextOf(argument) + "<" + std::string(format) + ">";
                         return true;
                       }),
            "2<plural:{} coin|{} coins>!");
}

}  // namespace Engine
