/*
 * Checks three clean-ups of the downloaded assets: by catalogue, by versions of one graphic and by
 * digest. Files carry the MD5 of their content after the name, so the tests build names with a
 * right or a wrong digest around the same content "x".
 */
#include "framework/assets/cleaning/AssetsCleaner.h"
#include "tests/framework/assets/AssetPipelineFixture.h"

namespace Halvik {
namespace {

struct AssetsCleanerThreads : AssetPipelineTest {
  using Names = std::vector<std::string>;

  void Create(const Names& names) {
    for (const std::string& name : names) Write(Folder / "assets/" + name, "x");
  }

  const std::string Right = "_9dd4e461268c8034f5c8564e155c67a6";  // the digest of "x"
  const std::string Wrong = "_" + std::string(32, '0');
  AssetsCleaner Cleaner{Core->Logger};
};

TEST_F(AssetsCleanerThreads, RemovesGraphicsThatLeftTheCatalogue) {
  Create({"a" + Right + ".png", "a_b" + Right + ".png", "a_b" + Wrong + ".png.tmp", "notes.txt"});
  // An empty catalogue removes nothing. With "a" listed, "a_b" still goes, because whole names are
  // compared.
  Cleaner.CleanOldAssets({});
  EXPECT_EQ(Downloads().size(), 4u);
  Cleaner.CleanOldAssets({"a"});
  EXPECT_EQ(Downloads(), (Names{"a" + Right + ".png", "notes.txt"}));
}

TEST_F(AssetsCleanerThreads, RemovesOtherVersionsOfOneGraphic) {
  // "icon_big" merely begins like "icon", so it must survive.
  const Names kept = {"icon" + Right + ".png", "icon" + Right + ".png.tmp", "icon_big" + Wrong + ".png", "icon_x.txt"};
  Create(kept);
  Create({"icon" + Wrong + ".png", "icon" + Wrong + ".bundle", "icon" + Wrong + ".png.tmp.part"});
  Cleaner.ClearOldAssetVersions({1, kept.front(), "icon"});
  EXPECT_EQ(Downloads(), kept);
}

TEST_F(AssetsCleanerThreads, RemovesFilesThatDoNotMatchTheirDigest) {
  // Digests match in upper case too.
  const Names kept = {"a" + Right + ".png", "b_9DD4E461268C8034F5C8564E155C67A6.png"};
  Create(kept);
  Create({"c" + Wrong + ".png", "notes.txt"});
  const Promise<> done = Cleaner.RemoveAssetWithWrongHashes();
  ASSERT_TRUE(FramesUntil([&] { return done.IsResolved(); }));
  EXPECT_EQ(Downloads(), kept);
}

}  // namespace
}  // namespace Halvik
