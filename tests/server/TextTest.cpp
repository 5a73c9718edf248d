#include <gtest/gtest.h>

#include "server/base/Text.h"

namespace Server::Tests {

TEST(ServerText, FoldsCaseInAnyScript) {
  const std::pair<const char*, const char*> cases[] = {
      {"ZAŻÓŁĆ", "zażółć"}, {"ҐАНОК", "ґанок"}, {"ΟΔΌΣ", "οδός"}, {"VIỆT", "việt"}, {"STRASSE", "straße"}};
  for (auto [upper, lower] : cases) EXPECT_EQ(FoldCase(upper), FoldCase(lower));
  EXPECT_NE(FoldCase("Ż"), FoldCase("z"));
}

TEST(ServerText, CountsAndTruncatesByCodePoint) {
  EXPECT_EQ(CodePointCount("ż👋a"), 3u);
  EXPECT_EQ(Truncate("ż👋a", 2), "ż👋");
  EXPECT_EQ(Truncate("ż👋a", 4), "ż👋a");
  EXPECT_EQ(Truncate("ż👋a", 0), "");
}

TEST(ServerText, NamesThatLookTheSameAreTheSame) {
  for (const char* name : {" Grand Staszek", "Grand   Staszek", "Grand\t Staszek\n"})
    EXPECT_EQ(CleanName(name), "Grand Staszek");
  EXPECT_EQ(CleanName("  "), "");
}

TEST(ServerText, RejectsInvalidUtf8) {
  EXPECT_TRUE(IsValidUtf8("ż👋"));
  for (const char* invalid : {"\xff", "a\xc5", "\xc0\x80", "\xed\xa0\x80"}) EXPECT_FALSE(IsValidUtf8(invalid));
}

}  // namespace Server::Tests
