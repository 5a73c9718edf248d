/*
 * Tests a map whose lines hold a key, some columns and a JSON entry. Loading keeps the entries as
 * text, and the first Get parses one into an object that later lines update in place. The columns
 * feed indexes that lead from a quality or a tag back to keys, and these must follow each patch,
 * removal and reload. Several checks count parses or read the log, so adding a lookup in between
 * can change their result.
 */
#include "tests/framework/staticdata/StaticDataFixture.h"

namespace Halvik {

class LazyMapTest : public StaticDataTest {
 protected:
  std::shared_ptr<Hats> Map = std::make_shared<Hats>("hats");

  std::vector<std::uint64_t> WithTag(std::string_view tag) const { return Map->Tag.TryGetIndexToKeys(tag); }
};

TEST_F(LazyMapTest, ParsesAnEntryOnFirstAccess) {
  // The blank line and those with no comma, no key or the key "x" are skipped. Key 8 is kept
  // although its JSON breaks off, because loading does not parse entries.
  Store("hats",
        "|2|3\n7,1,TOP,{\"n\":\"Top hat\",\"pr\":30}\r\n9,2,,{\"n\":\"Cap\"}\n\nno "
        "comma\n,1,A,{}\nx,1,A,{}\n8,1,BAD,{\"n\":");
  Map->Load();
  EXPECT_EQ(Map->Keys(), (std::vector<std::uint64_t>{7, 9, 8}));
  EXPECT_EQ(Map->ParsingCounts(), 0);

  auto hat = Map->Get(7);
  EXPECT_EQ(hat->Id, 7u);
  EXPECT_EQ(hat->Name.Value(), "Top hat");
  EXPECT_EQ(Map->Get(7), hat);
  EXPECT_EQ(Map->ParsingCounts(), 1);

  EXPECT_EQ(Map->Get(1), nullptr);
  std::shared_ptr<Hat> broken;
  // True means that the key exists, not that its entry could be parsed.
  EXPECT_TRUE(Map->TryGetValue(8, broken));
}

TEST_F(LazyMapTest, PatchesUpdateEntriesInPlace) {
  Store("hats", "|2|2\n7,1,TOP,{\"n\":\"Top hat\",\"pr\":30}\n9,2,CAP,{\"n\":\"Cap\"}");
  Map->Load();
  auto hat = Map->Get(7);
  ASSERT_TRUE(Map->ProcessLine("7,1,TOP,{\"n\":\"Tall hat\"}"));
  EXPECT_EQ(hat->Name.Value(), "Tall hat");
  EXPECT_EQ(hat->Price.Value(), 0) << "a price that the new line leaves out is gone";
  EXPECT_EQ(Map->Get(7), hat);

  ASSERT_TRUE(Map->ProcessLine("7,del"));
  EXPECT_EQ(Map->Get(7), nullptr);
  EXPECT_EQ(Map->DataCount(), 1);
  EXPECT_EQ(hat->Name.Value() + std::to_string(hat->Id), "0") << "existing references see a cleared entry";
  EXPECT_FALSE(Map->ProcessLine("no comma"));
}

TEST_F(LazyMapTest, ReloadingKeepsEntriesThatAreStillInTheFile) {
  Store("hats", "|2|3\n7,1,TOP,{\"n\":\"Top hat\"}\n8,1,BOW,{\"n\":\"Bowler\"}\n9,2,CAP,{\"n\":\"Cap\"}");
  Map->Load();
  auto top = Map->Get(7), bowler = Map->Get(8), cap = Map->Get(9);
  Map->ProcessLine("9,2,CAP,{\"n\":\"A test's cap\"}");
  Store("hats", "|2|2\n9,2,CAP,{\"n\":\"Cap\"}\n7,1,TOP,{\"n\":\"Top hat\"}");
  Map->Load();
  EXPECT_EQ(Map->Get(7), top);
  EXPECT_EQ(Map->Get(8), nullptr);
  EXPECT_EQ(bowler->Name.Value(), "");
  EXPECT_EQ(cap->Name.Value(), "Cap");
  // Three first reads, then the patch of the cap and its return to the file's text. The top hat's
  // line did not change, so it is not parsed again, even though it moved within the file.
  EXPECT_EQ(Map->ParsingCounts(), 5);

  std::filesystem::remove(PathOf("hats"));
  std::filesystem::create_directory(PathOf("hats"));  // exists but is unreadable
  Map->Load();
  // A failed read keeps the entries from the last successful one.
  EXPECT_EQ(Map->DataCount(), 2);
}

TEST_F(LazyMapTest, FindsEntriesByTheirColumns) {
  Store("hats", "|2|3\n7,1,TOP,{}\n8,1,,{}\n9,2,CAP,{}");
  Map->Load();
  EXPECT_EQ(Map->Quality.TryGetIndexToKeys(1), (std::vector<std::uint64_t>{7, 8}));
  EXPECT_EQ(Map->Tag.IndexToKey("CAP"), 9u);
  EXPECT_EQ(Map->Tag.KeyToIndex(7), "TOP");
  // An empty column is no tag at all, so it is not indexed under "".
  EXPECT_EQ(Map->Tag.KeyToIndex(8), std::nullopt);

  // The tag moves to another entry before the old entry gets a new one.
  Map->ProcessLine("8,1,CAP,{}");
  EXPECT_EQ(Map->Tag.IndexToKey("CAP"), 8u);
  Map->ProcessLine("9,2,HOOD,{}");
  // Removing the old tag of 9 must not remove "CAP" itself, which belongs to 8 by now.
  EXPECT_EQ(Map->Tag.IndexToKey("CAP"), 8u);
  EXPECT_EQ(Map->Tag.IndexToKey("HOOD"), 9u);
  // The quality "x" is not a number and the tag is empty, so the entry leaves both indexes.
  Map->ProcessLine("8,x,,{}");
  EXPECT_TRUE(Map->Tag.TryGetIndexToKeys("CAP").empty());
  EXPECT_EQ(Map->Quality.TryGetIndexToKeys(1), (std::vector<std::uint64_t>{7}));
  Map->Clear();
  EXPECT_TRUE(Map->Quality.TryGetIndexToKeys(1).empty());
}

TEST_F(LazyMapTest, IndexToKeyReturnsTheLatestExistingEntry) {
  Store("hats", "|2|2\n8,1,BOW,{}\n9,2,CAP,{}");
  Map->Load();
  Map->ProcessLine("8,1,CAP,{}");
  EXPECT_EQ(Map->Tag.IndexToKey("CAP"), 8u) << "even before the first index lookup";
  Map->ProcessLine("10,1,CAP,{}");
  EXPECT_EQ(Map->Tag.IndexToKey("CAP"), 10u);
  Map->Load();  // drops the in-memory patches
  EXPECT_EQ(Map->Tag.IndexToKey("CAP"), 9u);
  // The list still has 10, whose entry went with the reload. IndexToKey has to pass over it and
  // return 9.
  EXPECT_EQ(WithTag("CAP"), (std::vector<std::uint64_t>{9, 10}));
}

TEST_F(LazyMapTest, LogsAnUnparseableEntryOnce) {
  Map->ProcessLine("7,1,TOP,{}");
  ASSERT_TRUE(Map->Get(7));
  Map->ProcessLine("7,del");
  // Discards what has been logged so far, so that the next check sees only the line below.
  Logged();
  // The bad quality is logged at once, yet the line is accepted. Its last part is not "del", so it
  // counts as an entry, and its parsing fails only on first access.
  EXPECT_TRUE(Map->ProcessLine("7,one,TOP,delete"));
  EXPECT_NE(Logged().find("cannot convert value in index=0 of type"), std::string::npos);
  std::shared_ptr<Hat> hat;
  EXPECT_TRUE(Map->TryGetValue(7, hat));
  EXPECT_EQ(hat, nullptr);
  EXPECT_NE(Logged(), "");
  // The failure is remembered: a second lookup gives null again without another attempt or log
  // line.
  EXPECT_EQ(Map->Get(7), nullptr);
  EXPECT_EQ(Logged(), "");
}

TEST_F(LazyMapTest, TheColumnCountIsOptional) {
  // In turn: no header, neither header nor columns, a header with zero columns, and one with a
  // third column that the map does not use. The JSON must be found in each.
  for (std::string_view line : {"7,1,TOP,{\"n\":\"Hat\"}", "7,{\"n\":\"Hat\"}", "|0|1\n7,{\"n\":\"Hat\"}",
                                "|3|1\n7,1,TOP,more,{\"n\":\"Hat\"}"}) {
    // A new map each time, so an entry left from the line before cannot make the check pass.
    auto map = std::make_shared<Hats>("hats");
    Store("hats", line);
    map->Load();
    EXPECT_EQ(map->Get(7)->Name.Value(), "Hat") << line;
  }
}

TEST_F(LazyMapTest, PreloadFallsBackToTheShippedFile) {
  // With neither a stored nor a shipped file, preloading still completes and leaves the map empty.
  Await(Map->Preload());
  EXPECT_EQ(Map->DataCount(), 0);
  Ship("hats", "|2|1\n7,1,TOP,{\"n\":\"Top hat\"}");
  Await(Map->Preload());
  EXPECT_EQ(Map->Get(7)->Name.Value(), "Top hat");
}

}  // namespace Halvik
