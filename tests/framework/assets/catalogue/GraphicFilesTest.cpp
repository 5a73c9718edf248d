/*
 * Checks how catalogue rows become file names, sizes and qualities, and how the catalogue and the
 * helper react to updates. A catalogue line reaches `Files` from stored text or through
 * `ProcessLine`, and `Converter` then turns an id or a name into an `AssetInfo`. The tests also
 * read the shared log: `Logged()` returns the text gathered since its last call and empties it, so
 * a bare call discards earlier messages.
 */
#include "framework/assets/catalogue/AssetNameRules.h"
#include "framework/assets/catalogue/GraphicFilesHelper.h"
#include "tests/framework/assets/AssetPipelineFixture.h"

namespace Halvik {
namespace {

using GraphicFilesTest = AssetPipelineTest;

TEST_F(GraphicFilesTest, ChoosesTheFileForTheVersionPlatformAndQuality) {
  using enum Platform;
  // A row is a version, a file for every platform, then the Android HD, iOS HD, Android SD and iOS
  // SD files, followed by their five sizes in the same order. In the first case "ah" is the second
  // file, so it takes the second size, 2. The last two fields are a sound bank and its size. Null
  // or missing files fall through to the other quality of the same platform, but not to another
  // platform.
  const struct {
    std::string_view Rows;
    Platform Device;
    bool IsHd;
    std::string_view Expected;
  } cases[] = {
      {R"([["0.0",null,"ah","ih","as","is",1,2,3,4,5]])", Android, true, "a_ah.bundle 2 100"},
      {R"([["0.0",null,"ah","ih","as","is",1,2,3,4,5]])", Android, false, "a_as.bundle 4 50"},
      {R"([["0.0",null,"ah","ih","as","is",1,2,3,4,5]])", IOS, true, "a_ih.bundle 3 100"},
      {R"([["0.0",null,"ah","ih","as","is",1,2,3,4,5]])", IOS, false, "a_is.bundle 5 50"},
      {R"([["0.0",null,"ah","ih","as","is",1,2,3,4,5]])", Standalone, true, ""},
      {R"([["0.0",null,null,null,"as"]])", Android, true, "a_as.bundle 0 50"},
      {R"([["0.0",null,"ah"]])", Android, false, "a_ah.bundle 0 100"},
      {R"([["0.0",null,"ah"]])", IOS, true, ""},
      {R"([["0.0","p",{},[],null,null,9]])", Standalone, false, "a_p.png 9 100"},
      {R"([["0.0","p",null,null,null,null,9,0,0,0,0,"s",12]])", Android, true, "a_s.bank 12 100"},
      {R"([["1.10","new"],["1.9.0","newer"],["1.9","now"],["1.0","old"]])", Android, true, "a_now.png 0 100"},
      {R"([7,["latest", 123 ]])", Android, true, "a_123.png 0 100"},
      {R"([])", Android, true, ""},
  };
  Logged();
  for (const auto& [json, platform, isHd, expected] : cases) {
    const auto rows = Json::Deserialize<GraphicFileVersions>(json);
    // The version here is 1.9, so the rows for "1.10" and "1.9.0" are passed over and "1.9" gives
    // "now". Parts compare as numbers: 10 is above 9.
    const auto file = GraphicFilesExtensions::GetFileName(rows, "a", "", Version{{1, 9}}, platform, isHd);
    EXPECT_EQ(file ? Format("{0} {1} {2}", file->FileName, file->Size, static_cast<int>(file->Quality)) : "", expected)
        << json;
  }
  // Rows of the wrong shape, such as the bare 7, are skipped without a message.
  EXPECT_EQ(Logged(), "");
}

TEST_F(GraphicFilesTest, WritesAllThirteenFields) {
  // A short row is padded when written: absent sizes become 0 and the absent bank becomes null.
  EXPECT_EQ(ToJson(Json::Deserialize<GraphicFileVersions>(R"([["1.2","p",null,null,null,null,9]])")),
            R"([["1.2","p",null,null,null,null,9,0,0,0,0,null,0]])");
}

TEST_F(GraphicFilesTest, FollowsChangedAndDeletedLines) {
  // An entry line holds id, name, type, group and rows. "gem" has no type and gets "png" from its
  // general file, while "sky" has neither a group nor a file.
  Store("static_files",
        "|3|3\n1,gem,,pre,[[\"0.0\",\"a\"]]\n2,card,bundle,pre,[[\"0.0\",null,\"b\"]]\n3,sky,png,,[]\n");
  Files.Load();
  EXPECT_EQ(Converter->Convert("gem"), AssetInfo(1, "gem_a.png", "gem"));
  EXPECT_EQ(Converter->Convert(2, true), AssetInfo(2, "card_b.bundle", "card"));
  EXPECT_EQ(Files.GetAll("pre"), (std::vector<std::uint64_t>{1, 2}));
  // "sky" has an empty group, yet it is not listed under the empty group name.
  EXPECT_TRUE(Files.GetAll("").empty());

  // A line with a known id replaces the entry, so the old name "gem" and the old group "pre" must
  // leave the lookups too.
  Files.ProcessLine(R"(1,ruby,png,in,[["0.0","c"]])");
  Files.Remove(2);
  EXPECT_EQ(Converter->Convert(1, true), AssetInfo(1, "ruby_c.png", "ruby"));
  EXPECT_EQ(Converter->Convert(2, false), std::nullopt);
  // 0 stands for an unknown name, so it cannot serve as a real id.
  EXPECT_EQ(Files.GetId("gem"), 0u);
  EXPECT_EQ(Files.GetId("card"), 0u);
  EXPECT_TRUE(Files.GetAll("pre").empty());
  EXPECT_EQ(Files.GetAllNames(), (std::set<std::string>{"ruby", "sky"}));
}

TEST_F(GraphicFilesTest, ReportsMissingFilesOnlyWhenAsked) {
  Logged();
  EXPECT_EQ(Converter->Convert(9, true), std::nullopt);  // the catalogue has not arrived yet
  Files.ProcessLine("3,sky,png,,[]");
  EXPECT_EQ(Converter->Convert(9, false), std::nullopt);
  EXPECT_EQ(Converter->Convert(0, true), std::nullopt);
  EXPECT_EQ(Logged(), "");
  // A known entry without a file gives its id and name with an empty file name, unlike an unknown
  // id, which gives nothing.
  EXPECT_EQ(Converter->Convert(3, true), AssetInfo(3, "", "sky"));
  EXPECT_EQ(Converter->Convert("sky"), AssetInfo());
  EXPECT_EQ(Converter->Convert("sea"), AssetInfo());
  // The log is read once into a variable because a second `Logged()` would come back empty.
  const std::string log = Logged();
  for (const auto* text : {"cannot find graphic with id: 3", "cannot find asset bundle with name: sky",
                           "cannot convert bundle to id: sea"}) {
    EXPECT_EQ(CountOf(text, log), 1) << text;
  }
}

TEST_F(GraphicFilesTest, RefusesNamesThatLeaveTheAssetsFolder) {
  for (const auto* line :
       {R"(1,../settings,png,,[["0.0","a"]])", R"(1,/etc/x,png,,[["0.0","a"]])", R"(1,a,png/../../b,,[["0.0","a"]])",
        R"(1,a,png,,[["0.0","/../../b"]])", R"(1,a,png,,[["0.0","..\\b"]])", R"(1,a,png,,[["0.0","b\u0000"]])"}) {
    // Every line reuses id 1 and so replaces the previous one. The bad part may sit in the name,
    // the type or the version's file, and the result is an empty info, not a missing one.
    Files.ProcessLine(line);
    EXPECT_TRUE(Converter->Convert(1, true)->IsEmpty()) << line;
    EXPECT_EQ(CountOf("invalid file name", Logged()), 1) << line;
  }
}

TEST_F(GraphicFilesTest, RecoversNamesAndDigests) {
  const std::string hash = Crypto::GenerateMd5("x");
  // A leading version is dropped with three or four parts but kept with two, as in "1.2_hero". The
  // digest goes in both kinds of file, the extension only from the bundle.
  const std::pair<std::string, std::string> cases[] = {{"i_ui_shared_" + hash + ".bundle", "ui_shared"},
                                                       {"null_a_b", "a_b"},
                                                       {"a_1.2.3.4_hero", "hero"},
                                                       {"1.2.3_hero", "hero"},
                                                       {"1.2_hero_" + hash + ".png", "1.2_hero.png"}};
  for (const auto& [file, name] : cases) EXPECT_EQ(AssetNameRules::GetAssetBundleName(file), name);
  EXPECT_EQ(AssetNameRules::GetHash("a_" + hash + ".png"), hash);
  // With one digit removed, 31 remain, which is too short for an MD5 digest.
  EXPECT_EQ(AssetNameRules::GetHash("a_" + hash.substr(1) + ".png"), std::nullopt);
}

TEST_F(GraphicFilesTest, TheHelperClearsUnlistedFilesOnce) {
  for (const auto* name : {"kept.png", "old.png", "żółw.png"}) Write(Folder / "assets/" + name, "x");
  GraphicFilesHelper helper(nullptr, Core->BackgroundWorker, Storage, Core->Logger, nullptr);
  // An empty list does not mean that every file is unlisted: nothing is cleared and the request
  // stays open for a later list.
  helper.ClearOldFiles({});
  EXPECT_TRUE(helper.IsClearRequired);
  helper.ClearOldFiles({"kept.png"});
  EXPECT_FALSE(helper.IsClearRequired);
  // The removal can finish after the call returns, hence the wait. The file with non-ASCII letters
  // stays although it is not listed.
  EXPECT_TRUE(FramesUntil([&] { return Downloads() == std::vector<std::string>{"kept.png", "żółw.png"}; }));
}

TEST_F(GraphicFilesTest, TheHelperAbandonsAnUpdateOnPause) {
  GraphicFilesHelper helper(Application.get(), Core->BackgroundWorker, Storage, Core->Logger, [] { return 5; });
  // The local timestamp equals the 5 that the callback returns, so there is nothing to update. A
  // pause changes this only while an update is in progress.
  helper.LocalUpdateTimestamp = 5;
  Application->NotifyApplicationPaused(true);
  EXPECT_FALSE(helper.CanStartUpdate());
  helper.IsUpdateInProgress = true;
  Application->NotifyApplicationPaused(true);
  EXPECT_TRUE(helper.CanStartUpdate());
}

}  // namespace
}  // namespace Halvik
