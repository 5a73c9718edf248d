/*
 * Checks that files shipped with the package are copied to storage once per version, that unusable
 * files are passed over and that a stopped run can go on. The fixture is its own version store:
 * installers read and write InstalledVersion, which outlives each of them. Ship has to write the
 * package before Install runs, and Copies then shows what storage holds.
 */
#include "framework/assets/loaders/StreamingAssetsInstaller.h"
#include "framework/core/util/Crypto.h"
#include "tests/framework/assets/files/AssetFilesTest.h"

namespace Halvik {
namespace {

class ShippedInstallerTest : public AssetFilesTest, public IStreamingAssetsInstalledSetting {
 protected:
  using Names = std::vector<std::string>;

  std::string StreamingAssetsInstalledVersion() const override { return InstalledVersion; }
  void SetStreamingAssetsInstalledVersion(const std::string& version) override { InstalledVersion = version; }

  // Ships the files with the content "data".
  void Ship(const Names& names) {
    std::vector<StreamingAssetInfo> list;
    for (const std::string& name : names) {
      list.push_back({list.size() + 1, 100, name});
      Write(Package / ShippedAssetPath(name), "data");
    }
    Write(Package / "bundles_included.json", ToJson(list));
  }
  std::vector<float> Install(const std::string& version) {
    std::vector<float> progress;
    StreamingAssetsInstaller installer(Core->Logger, Storage, this, version);
    EXPECT_FALSE(Runner.Run(installer.Install([&](float share) { progress.push_back(share); })).IsRunning());
    return progress;
  }
  Names Copies() {
    Names names = *Storage->GetAllFilesInDirectory("assets_installed", true);
    // Cuts the leading folder. A name without a slash stays whole, because npos + 1 is 0 and
    // erase(0, 0) removes nothing.
    for (std::string& name : names) name.erase(0, name.find('/') + 1);
    return names;
  }

  std::string InstalledVersion;
};

TEST_F(ShippedInstallerTest, InstallsOncePerVersionAndRemovesWhatIsNoLongerShipped) {
  EXPECT_TRUE(Install("1.0").empty());
  EXPECT_EQ(InstalledVersion, "") << "nothing is recorded without a list";

  Ship({"old.png", "folder/Kept.png"});
  EXPECT_EQ(Install("1.0"), (std::vector<float>{0, 0.5f, 1, 1}));
  EXPECT_EQ(Copies(), (Names{"Kept.png", "old.png"}));

  Ship({"folder/Kept.png", "new.png"});
  // The list has changed but the version has not, so the run ends without reporting progress.
  EXPECT_TRUE(Install("1.0").empty());
  EXPECT_EQ(Install("1.1"), (std::vector<float>{0, 0.5f, 1}));
  EXPECT_EQ(Copies(), (Names{"Kept.png", "new.png"}));
  EXPECT_EQ(InstalledVersion, "1.1");
}

TEST_F(ShippedInstallerTest, SkipsMissingAndDamagedFiles) {
  // Only the last digest in a name is that of the content.
  const std::string sound = "sound_" + std::string(32, 'a') + "_" + Crypto::GenerateMd5("data") + ".png";
  // Every file contains "data", so the digest of "other" marks one as damaged, while the 32
  // letters in the third name must not be taken for its digest.
  Ship({"missing.png", "damaged_" + Crypto::GenerateMd5("other") + ".png", sound});
  std::filesystem::remove(Package / "bundles_included/missing.png");
  Install("1.0");
  EXPECT_EQ(Copies(), Names{sound});
}

TEST_F(ShippedInstallerTest, YieldsAfterItsFrameBudgetAndResumesAnInterruptedRun) {
  Ship({"a.png", "b.png", "c.png"});
  StreamingAssetsInstaller installer(Core->Logger, Storage, this, "1.0");
  // In this run the clock moves only in the callback, by 0.06 seconds per report, so the run gives
  // way after two copies.
  SequenceHandle run = Runner.Run(installer.Install([&](float) { Clock->Step(0.06); }));
  EXPECT_EQ(Copies().size(), 2u);
  Runner.Stop(run);
  EXPECT_EQ(InstalledVersion, "");

  Install("1.0");
  EXPECT_EQ(Copies().size(), 3u);
  // The copies of the stopped run are kept, so only the third file is counted.
  EXPECT_EQ(CountOf("installed assets count: 1", Logged()), 1);
}

}  // namespace
}  // namespace Halvik
