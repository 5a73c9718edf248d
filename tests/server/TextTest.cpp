/*
 * Checks the text functions for names: folding of case, counting and cutting by code point,
 * cleaning and validation of UTF-8.
 */
#include <gtest/gtest.h>

#include "server/base/Text.h"

namespace Server::Tests {

TEST(ServerText, FoldsCaseInAnyScript) {
  const std::pair<const char*, const char*> cases[] = {
      {"ZAŻÓŁĆ", "zażółć"}, {"ҐАНОК", "ґанок"}, {"ΟΔΌΣ", "οδός"}, {"VIỆT", "việt"}, {"STRASSE", "straße"}};
  // Both sides are folded, so no particular folded form is required: "ß" may become "ss", and the
  // final "ς" need only match "Σ".
  for (auto [upper, lower] : cases) EXPECT_EQ(FoldCase(upper), FoldCase(lower));
  EXPECT_NE(FoldCase("Ż"), FoldCase("z"));
}

TEST(ServerText, CountsAndTruncatesByCodePoint) {
  // Seven bytes, 2 + 4 + 1, but three code points.
  EXPECT_EQ(CodePointCount("ż👋a"), 3u);
  EXPECT_EQ(Truncate("ż👋a", 2), "ż👋");
  EXPECT_EQ(Truncate("ż👋a", 4), "ż👋a");
  EXPECT_EQ(Truncate("ż👋a", 0), "");
}

TEST(ServerText, NamesThatLookTheSameAreTheSame) {
  for (const char* name : {" Grand Staszek", "Grand   Staszek", "Grand\t Staszek\n", "Grand\u0085\u2028\u2029Staszek",
                           "\u009FGrand Staszek\u3000"})
    EXPECT_EQ(CleanName(name), "Grand Staszek");
  for (const char* invisible : {"  ", "\u3164\u3164\u3164", "\u200B\u00A0\u00AD", "\u2800\u2800"})
    EXPECT_EQ(CleanName(invisible), "");
  for (const char* emoji : {"👩\u200D🚀", "\U0001FAE9", "\U0001FAFF"})
    EXPECT_EQ(Trim(emoji), emoji) << "the last ones are newer than ICU";
}

TEST(ServerText, RejectsInvalidUtf8) {
  EXPECT_TRUE(IsValidUtf8("ż👋"));
  // A byte that never occurs, a sequence cut short, an overlong zero and a surrogate.
  for (const char* invalid : {"\xff", "a\xc5", "\xc0\x80", "\xed\xa0\x80"}) EXPECT_FALSE(IsValidUtf8(invalid));
}

}  // namespace Server::Tests
