/*
 * Gives asset tests a catalogue they fill line by line and, when asked, a running asset loader on
 * top of it. Catalogue lines go into one shared set of graphic files, which the converter turns
 * into file names for both the tests and the loader. A test lists its files and writes their bytes
 * first, then starts the pipeline, then loads by id and drives frames until the handle's listeners
 * have run. Nothing moves by itself here: each wait pumps frames on the test's thread, with a time
 * limit.
 */
#pragma once

#include <chrono>
#include <thread>

#include <gtest/gtest.h>

#include "engine/app/Resources.h"
#include "engine/base/File.h"
#include "engine/base/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/template/Templates.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/assets/AssetsLoaderGenerator.h"
#include "framework/assets/catalogue/GraphicFilesExtensions.h"
#include "framework/assets/loading/IAssetProvider.h"
#include "framework/core/util/Crypto.h"
#include "tests/framework/staticdata/StaticDataFixture.h"

namespace Halvik {

// Both lookups read the same files under the same game version, so an id and a name of one
// catalogue line lead to the same asset.
struct CatalogueConverter : IFileIdToAssetConverter {
  std::optional<AssetInfo> Convert(std::uint64_t fileId, bool raiseErrorOnFail) const override {
    return GraphicFilesExtensions::Convert(Files.get(), GameVersion, fileId, raiseErrorOnFail);
  }
  AssetInfo Convert(std::string_view name) const override {
    return GraphicFilesExtensions::Convert(Files.get(), GameVersion, name);
  }

  // Shared and filled later by the tests; lines added after construction are visible to the
  // converter at once.
  const std::shared_ptr<GraphicFiles> Files = std::make_shared<GraphicFiles>("static_files");
  Version GameVersion{{1, 0}};
};

class TestAssetsGenerator : public AssetsLoaderGenerator {
 public:
  std::shared_ptr<CatalogueConverter> Converter;
  std::string ServerUrl;
  bool CleansOldVersions = false;

 private:
  std::shared_ptr<IFileIdToAssetConverter> GetConverter() override { return Converter; }
  std::string GetAssetsServerUrl() const override { return ServerUrl; }
  std::string GetStatsServerUrl() const override { return {}; }
  std::int64_t GetFilesUpdatedTimestamp() const override { return 0; }
  std::string StreamingAssetsInstalledVersion() const override { return _installedVersion; }
  void SetStreamingAssetsInstalledVersion(const std::string& version) override { _installedVersion = version; }
  bool CleanOldAssetsWhenDownloading() const override { return CleansOldVersions; }

  // Kept in memory only, so the generator made by the next StartPipeline begins with an empty
  // installed version.
  std::string _installedVersion;
};

// A catalogue, and on request the whole asset pipeline.
class AssetPipelineTest : public StaticDataTest {
 protected:
  AssetPipelineTest() { Configure("{}"); }

  // The file is written first and unused resources are unloaded after it, so that a later load
  // reads the new text. A loader that is already running is not restarted by this.
  void Configure(std::string_view settings) {
    Write(Folder / "package/settings/Halvik/AssetsConfig.json", settings);
    Resources::UnloadUnused();
  }

  // Replaces a running pipeline, as a restart would.
  void StartPipeline(std::string serverUrl, bool cleansOldVersions = false) {
    // The old service must leave the core first, or the lookup below could return the previous
    // loader.
    if (Loader != nullptr) Core->RemoveService<AssetsLoader>();
    Generator = &SceneObject::Create("assets").AddComponent<TestAssetsGenerator>();
    Generator->Converter = Converter;
    Generator->ServerUrl = std::move(serverUrl);
    Generator->CleansOldVersions = cleansOldVersions;
    // The generator's fields are filled before this frame and the loader is fetched after it, so
    // the URL and the flag are in place by the time the loader exists.
    Frame();
    Loader = Core->GetService<AssetsLoader>();
    const SequenceHandle installation = Core->CoroutineRunner()->Run(Loader->Install());
    // Installation is a coroutine and needs frames to advance. The lambda may capture the local
    // handle by reference because the wait ends before the handle goes out of scope.
    EXPECT_TRUE(FramesUntil([&] { return !installation.IsRunning(); }));
  }

  static std::string PngOfWidth(int width) { return Picture(width, 2, {255, 0, 0, 255}).EncodePng(); }
  static std::shared_ptr<Sprite> SpriteOfSize(int width, int height) {
    return std::make_shared<Sprite>(std::make_shared<Texture>(Picture(width, height), "picture"));
  }

  // Lists a picture in the catalogue and returns its versioned name.
  std::string List(std::uint64_t id, const std::string& name, std::string_view content,
                   std::string_view downloadType = "") {
    // Digest and size are taken from the content given here, not from a file. A test that writes
    // other bytes under the returned name therefore gets a digest mismatch. For "icon" the name is
    // "icon_", the MD5 and ".png".
    const std::string hash = Crypto::GenerateMd5(content);
    Files.ProcessLine(Format(R"({0},{1},png,{2},[["0.0","{3}",null,null,null,null,{4}]])", id, name, downloadType, hash,
                             content.size()));
    return name + "_" + hash + ".png";
  }

  // Lists a file of any type and puts it into the data folder, as if it had been downloaded earlier.
  void Provide(std::uint64_t id, std::string_view extension, std::string_view content) {
    // The name is derived from the id, so id 5 is listed as "file5".
    Files.ProcessLine(
        Format(R"({0},file{0},{1},,[["0.0","{2}","{2}","{2}","{2}","{2}",{3},{3},{3},{3},{3},"{2}",{3}]])", id,
               extension, Crypto::GenerateMd5(content), content.size()));
    // The path comes from the converter, so the file lies exactly where the catalogue says. An id
    // that cannot be converted throws here instead of writing to a wrong place.
    Write(Folder / "assets/" + Converter->Convert(id, true).value().FileName, content);
  }
  // Creates an object from the elements of a template.
  SceneObject& Build(const std::string& elements) {
    // A fresh name for each call, Sample1, Sample2 and so on, keeps a second Build from
    // overwriting the template of the first.
    const std::string name = "Sample" + std::to_string(++_templateCount);
    Write(Folder / "package/templates/" + name + ".xml", "<template name=\"" + name + "\">" + elements + "</template>");
    Templates::Forget();
    return Templates::Create(name, nullptr);
  }

  std::vector<std::string> Downloads() const {
    std::vector<std::string> names = Storage->GetAllFilesInDirectory("assets", true).value();
    // Cuts through the first slash: "assets/a.png" becomes "a.png". A name without a slash stays
    // whole, since npos + 1 wraps to 0.
    for (std::string& name : names) name.erase(0, name.find('/') + 1);
    return names;
  }

  void Frame() {
    Core->Tick();
    FrameLoop::Step();
  }
  // Checks the condition before the first frame, so one that already holds costs no frame. After
  // 60 seconds it returns false and leaves the failure to the caller. The short sleep gives other
  // threads time to work.
  template <class F>
  bool FramesUntil(F condition) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    while (!condition()) {
      if (std::chrono::steady_clock::now() > end) return false;
      Frame();
      std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    return true;
  }

  // Waits for the handle's listeners. Returns the width of its picture, or 0 if it has no picture.
  int LoadedWidth(ScopedAssetHandle& handle) {
    // The flag is shared with the listener because the listener can outlive this call when the
    // wait times out.
    const auto isDone = std::make_shared<bool>(false);
    handle.OnCompleted([isDone](AssetHandle&) { *isDone = true; });
    EXPECT_TRUE(FramesUntil([&] { return *isDone; }));
    const auto sprite = handle->GetAsset<Sprite>();
    return sprite ? sprite->Page()->Width() : 0;
  }
  // The handle lives only for this call, so the caller holds no reference to the asset afterwards.
  int LoadedWidth(std::uint64_t id) {
    ScopedAssetHandle handle = Loader->LoadAssetAsync(id);
    return LoadedWidth(handle);
  }

  // Advances by one character after a hit, so overlapping hits count: "aa" occurs twice in "aaa".
  static int CountOf(std::string_view part, std::string_view text) {
    int count = 0;
    for (std::size_t at = text.find(part); at != text.npos; at = text.find(part, at + 1)) ++count;
    return count;
  }

  // Must stay declared before Files, which binds to a member of this object during construction.
  const std::shared_ptr<CatalogueConverter> Converter = std::make_shared<CatalogueConverter>();
  GraphicFiles& Files = *Converter->Files;
  TestAssetsGenerator* Generator = nullptr;
  AssetsLoader* Loader = nullptr;

 private:
  int _templateCount = 0;
};

}  // namespace Halvik
