/*
 * Runs the loader against a game server on the local machine, with real files, sockets and
 * threads. Each test lists files in the catalogue, puts their bytes into the server's folder, the
 * package or the data folder, and then starts the server and the pipeline in that order, because
 * the pipeline needs the server's port. Checks look at three places: what the handle delivers,
 * what is left in the data folder, and how often a report appears in the log. Destroying the
 * server in mid-test shows that a later load did not need it.
 */
#include "framework/assets/bundles/AssetBundleUnloadHelper.h"
#include "framework/core/util/Packer.h"
#include "server/GameServer.h"
#include "tests/framework/assets/AssetPipelineFixture.h"

namespace Halvik {
namespace {

// The whole pipeline against the real server.
struct AssetPipelineThreads : AssetPipelineTest {
  // Resolves the running executable through /proc, so it needs Linux. From /x/bin/tests it goes up
  // two levels and gives /x/content.
  static std::filesystem::path BuiltContent() {
    return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "content";
  }

  void StartServer(const std::filesystem::path& content) {
    Host = std::make_unique<Server::GameServer>(Server::Options{.Content = content});
    // The port is known only once the server exists, so the address is built after it.
    Url = Format("http://127.0.0.1:{0}/assets", Host->Port());
  }
  // Loads the game's own catalogue and returns some of its pictures.
  std::vector<std::uint64_t> UseBuiltCatalogue(std::size_t count) {
    Store("static_files", ReadFile(BuiltContent() / "halvik/static_data/static_files.txt").value());
    Files.Load();
    std::vector<std::uint64_t> ids = Files.GetAllKeys();
    std::erase_if(ids, [&](std::uint64_t id) { return Files.GetExtension(id) != "png"; });
    // The count must not exceed the number of listed pictures, because resize would fill the rest
    // with id 0.
    ids.resize(count);
    return ids;
  }
  static std::string Zip(const std::vector<Packer::Entry>& entries) { return Packer::CreateZip(entries); }
  // Lists a bundle in the catalogue and returns its versioned name.
  std::string ListBundle(std::uint64_t id, const std::string& name, std::string_view content) {
    // The digest is that of the content passed in. As with pictures, a test causes a mismatch by
    // writing different bytes under the returned name.
    const std::string hash = Crypto::GenerateMd5(content);
    Files.ProcessLine(Format(R"({0},{1},bundle,,[["0.0",null,"{2}","{2}"]])", id, name, hash));
    return name + "_" + hash + ".bundle";
  }
  // Waits for the handle's listeners. Returns its copy of the template, or null.
  SceneObject* LoadedCopy(ScopedAssetHandle& handle) {
    // Used only to wait. A bundle with templates has no sprite, so the width is dropped.
    LoadedWidth(handle);
    return handle->GetAsset<SceneObject>();
  }
  bool IsOpen(const std::string& bundleName) const {
    return Generator->Host().GetComponent<AssetBundleUnloadHelper>()->IsLoaded(bundleName);
  }

  // An archive with two templates. A catalogue name such as "cards__Front" selects one of them by
  // the part after the double underscore.
  const std::string Cards = Zip({
      {"Back.xml", R"(<template name="Back"/>)"},
      {"Front.xml", R"(<template name="Front"><object name="title"/></template>)"},
  });
  // Setting this to null shuts the server down, while Url keeps the address that no longer
  // answers.
  std::unique_ptr<Server::GameServer> Host;
  std::string Url;
};

// Follows one picture through its sources in turn: the server, the memory cache, and after a
// restart the data folder.
TEST_F(AssetPipelineThreads, AFileGoesFromTheCatalogueThroughDiskAndMemoryToItsRelease) {
  const std::uint64_t id = UseBuiltCatalogue(1).front();
  StartServer(BuiltContent());
  StartPipeline(Url);
  const AssetInfo info = Loader->GetAssetInfo(id).value();
  const std::filesystem::path original = BuiltContent() / "assets" / info.FileName;
  const int width = Picture::SizeOfPng(original).first;

  EXPECT_FALSE(Loader->IsDownloaded(id));
  ScopedAssetHandle handle = Loader->LoadAssetAsync(id);
  ASSERT_EQ(LoadedWidth(handle), width);
  EXPECT_EQ(handle->Source(), AssetSource::Remote);
  EXPECT_EQ(Downloads(), std::vector{info.FileName});
  EXPECT_EQ(ReadFile(Folder / "assets/" + info.FileName), ReadFile(original));
  // A weak reference, so the test can watch the picture without keeping it alive.
  const std::weak_ptr<Sprite> picture = handle->GetAsset<Sprite>();

  // With the server gone and the handle released, the next load can succeed only from what the
  // loader has kept.
  Host = nullptr;
  handle.Reset();
  handle = Loader->LoadAssetAsync(id);
  EXPECT_EQ(handle->Source(), AssetSource::Cache);
  EXPECT_EQ(handle->GetAsset<Sprite>(), picture.lock());

  handle.Reset();
  EXPECT_TRUE(Loader->AllAssetsAreReleased());
  // Releasing the handle leaves the picture in the cache. Only after the caches are cleared can
  // the weak reference expire, and that may take some frames.
  for (const auto& cache : Loader->AssetCaches) cache->ForceClearAll();
  EXPECT_TRUE(FramesUntil([&] { return picture.expired(); }));

  // The new pipeline gets the address of the stopped server, so the right width proves that the
  // file came from disk.
  StartPipeline(Url);
  EXPECT_TRUE(Loader->IsDownloaded(id));
  EXPECT_EQ(LoadedWidth(id), width);
}

TEST_F(AssetPipelineThreads, DownloadsAgainWhatAPowerCutLeftEmpty) {
  const std::uint64_t id = UseBuiltCatalogue(1).front();
  StartServer(BuiltContent());
  StartPipeline(Url);
  const std::string name = Loader->GetAssetInfo(id)->FileName;
  // An empty file under the right name must not count as downloaded. The next load replaces it.
  Write(Folder / "assets/" + name, "");
  EXPECT_FALSE(Loader->IsDownloaded(id));
  EXPECT_GT(LoadedWidth(id), 0);
  EXPECT_TRUE(Loader->IsDownloaded(id));
}

TEST_F(AssetPipelineThreads, ABundleGoesFromTheServerToACopyOfItsTemplateAndIsFreedOnRelease) {
  const std::string name = ListBundle(1, "cards__Front", Cards);
  Write(Folder / "server/assets/" + name, Cards);
  StartServer(Folder / "server");
  StartPipeline(Url);

  // The first round downloads from the server, which is destroyed at the end of the round. The
  // second finds the file in the data folder, and its source is still reported as Remote.
  for (const char* source : {"the server", "the data folder"}) {
    SCOPED_TRACE(source);
    ScopedAssetHandle handle = Loader->LoadAssetAsync("cards__Front");
    ASSERT_TRUE(FramesUntil([&] { return handle->IsCompleted(); }));
    EXPECT_EQ(handle->Source(), AssetSource::Remote);
    EXPECT_EQ(Downloads(), std::vector{name});
    // The archive stays open after the load completes and is closed by the time a copy has been
    // taken. No frame runs between the two checks, so the calls in between close it.
    EXPECT_TRUE(IsOpen(name));
    // These references turn false once their object is gone, which the wait below relies on. They
    // do not keep the copy or the prototype alive.
    const Ref<SceneObject> prototype = handle->GetResource()->Get<SceneObject>().get();
    const Ref<SceneObject> copy = handle->GetAsset<SceneObject>();
    ASSERT_TRUE(copy);
    EXPECT_EQ(copy->Name(), "Front");
    EXPECT_NE(copy->Find("title"), nullptr);
    EXPECT_FALSE(IsOpen(name));

    handle.Reset();
    EXPECT_TRUE(FramesUntil([&] { return !copy && !prototype; }));
    EXPECT_TRUE(Loader->AllAssetsAreReleased());
    Host = nullptr;
  }
}

// The last owner of the prototype lets go on a foreign thread. The object then survives the next
// frame and is freed by CleanAll and one more frame.
TEST_F(AssetPipelineThreads, CleanAllFreesABundleThatWasDroppedOnAnotherThread) {
  Write(Folder / "assets/" + ListBundle(1, "cards__Front", Cards), Cards);
  StartPipeline("");
  ScopedAssetHandle handle = Loader->LoadAssetAsync(1);
  LoadedWidth(handle);
  auto held = handle->GetResource()->Get<SceneObject>();
  const Ref<SceneObject> prototype = held.get();
  handle.Reset();
  Frame();
  // The temporary thread joins at the end of this statement, so the reference is certain to be
  // dropped before the next frame.
  std::jthread([&] { held = nullptr; });
  Frame();
  ASSERT_TRUE(prototype);
  Loader->CleanAll();
  Frame();
  EXPECT_FALSE(prototype);
}

// Three bundles fail at three successive stages: the digest check, opening the archive, and
// building the template.
TEST_F(AssetPipelineThreads, ABadBundleGivesOneReportAndLeavesNothingOpen) {
  // Listed with the digest of Cards but served with one more byte, so the digest check stops it.
  Write(Folder / "server/assets/" + ListBundle(1, "tampered", Cards), Cards + " ");
  // Listed with the digest of the cut content itself, so it passes the digest check and fails only
  // when the archive is opened.
  const std::string damaged = Cards.substr(0, Cards.size() / 2);
  Write(Folder / "server/assets/" + ListBundle(2, "damaged", damaged), damaged);
  // A sound archive whose template has an unknown element, so the failure comes last, while the
  // template is loaded.
  const std::string typo = Zip({{"A.xml", R"(<template name="A"><Imag/></template>)"}});
  Write(Folder / "server/assets/" + ListBundle(3, "typo", typo), typo);
  StartServer(Folder / "server");
  StartPipeline(Url);

  const std::pair<std::uint64_t, std::string_view> cases[] = {
      {1, "unexpected digest"}, {2, "cannot open asset bundle"}, {3, "exception loading"}};
  for (const auto& [id, report] : cases) {
    ScopedAssetHandle handle = Loader->LoadAssetAsync(id);
    EXPECT_EQ(LoadedCopy(handle), nullptr) << report;
    EXPECT_EQ(CountOf(report, Logged()), 1) << report;
    EXPECT_FALSE(IsOpen(handle->Info().FileName)) << report;
  }
  EXPECT_TRUE(Loader->AllAssetsAreReleased());
}

TEST_F(AssetPipelineThreads, AShippedBundleLoadsFromItsInstalledCopyOrFromThePackage) {
  const std::string name = ListBundle(1, "cards__back", Cards);
  Write(Folder / "package/bundles_included/" + name, Cards);
  // The package's list must name the same id and versioned file name as the catalogue line.
  Write(Folder / "package/bundles_included.json", R"([{"Id": 1, "Quality": 100, "FileName": ")" + name + "\"}]");
  StartPipeline("");
  for (const char* report : {"loading installed asset bundle", "loading streaming asset bundle"}) {
    ScopedAssetHandle handle = Loader->LoadAssetAsync(1);
    EXPECT_NE(LoadedCopy(handle), nullptr) << report;
    EXPECT_EQ(handle->Source(), AssetSource::Stream);
    EXPECT_EQ(CountOf(report, Logged()), 1) << report;
    // Removing the installed copy makes the second round fall back to the bundle inside the
    // package. The source is Stream both times.
    Storage->RemoveFile("assets_installed/" + name);
  }
}

TEST_F(AssetPipelineThreads, ViewsThatComeAndGoShareFilesWithABackgroundDownload) {
  const std::vector<std::uint64_t> ids = UseBuiltCatalogue(30);
  StartServer(BuiltContent());
  StartPipeline(Url);
  // The background download walks the ids from the back while the views below start at the front,
  // so both meet on the same files.
  const Promise<> background = Loader->DownloadInBackground({ids.rbegin(), ids.rend()});

  std::vector<ScopedAssetHandle> rows(12);
  for (std::size_t step = 0; step < 240; ++step) {
    // 7 and 30 share no factor, so the indexes 0, 7, 14, 21, 28, 5 and so on reach every id, each
    // 8 times in 240 steps.
    const std::uint64_t id = ids[step * 7 % ids.size()];
    ScopedAssetHandle& row = rows[step % rows.size()];
    // Assigning to the row releases its former handle, often before that load has ended. Step 12
    // replaces the handle of step 0.
    row = Loader->LoadAssetAsync(id);
    row.OnCompleted([&row, id](AssetHandle& handle) {
      // The row must still hold the id it had at registration. A listener of a replaced handle
      // that ran late would fail here.
      EXPECT_EQ(row->Id(), id);
      EXPECT_TRUE(handle.HasAsset<Sprite>());
    });
    // Three requests are made per frame, so loads start and are abandoned between frames.
    if (step % 3 == 0) Frame();
  }
  for (ScopedAssetHandle& row : rows) EXPECT_GT(LoadedWidth(row), 0);
  rows.clear();
  ASSERT_TRUE(FramesUntil([&] { return background.IsResolved() && !Loader->IsLoading(); }));
  EXPECT_TRUE(FramesUntil([&] { return Loader->AllAssetsAreReleased(); }));
  // One file per id also shows that no temporary files remain.
  EXPECT_EQ(Downloads().size(), ids.size());
}

// The first file is listed but never written, the second holds other bytes than listed, and the
// third matches its digest but is no whole picture.
TEST_F(AssetPipelineThreads, AMissingTamperedOrDamagedFileGivesOneReportAndNoAsset) {
  List(1, "missing", PngOfWidth(1));
  Write(Folder / "server/assets/" + List(2, "tampered", PngOfWidth(2)), PngOfWidth(3));
  const std::string damaged = PngOfWidth(4).substr(0, 40);
  const std::string damagedName = List(3, "damaged", damaged);
  Write(Folder / "server/assets/" + damagedName, damaged);
  StartServer(Folder / "server");
  StartPipeline(Url);

  const std::pair<std::uint64_t, std::string_view> cases[] = {
      {1, "HTTP status 404"}, {2, "unexpected digest"}, {3, "error loading file by png file loader"}};
  for (const auto& [id, report] : cases) {
    EXPECT_EQ(LoadedWidth(id), 0);
    EXPECT_EQ(CountOf(report, Logged()), 1) << report;
  }
  // The damaged file stays because its bytes match the catalogue. The tampered one must not be
  // kept.
  EXPECT_EQ(Downloads(), std::vector{damagedName});
  EXPECT_TRUE(Loader->AllAssetsAreReleased());
}

TEST_F(AssetPipelineThreads, ACutDownloadLeavesNothingBehind) {
  const std::string png = PngOfWidth(6);
  Write(Folder / "server/assets/" + List(1, "icon", png), png);
  StartServer(Folder / "server");
  StartPipeline(Url);
  // Applies to files with "icon" in their name. Both ways of downloading must discard the partial
  // data.
  Host->Faults.TruncateDownloads("icon");
  for (const auto kind : {WebRequestApiType::EngineWebRequest, WebRequestApiType::EngineWebRequestToFile}) {
    Loader->AssetProvider->SetForcedApiType(kind);
    EXPECT_EQ(LoadedWidth(1), 0);
    EXPECT_TRUE(Downloads().empty());
  }
  Host->Faults.Clear();
  // The same id loads after two failures, so neither of them blocks a later attempt.
  EXPECT_EQ(LoadedWidth(1), 6);
}

TEST_F(AssetPipelineThreads, TheRemainsOfAKilledDownloadAreNotTakenForTheFile) {
  const std::string png = PngOfWidth(6);
  const std::string name = List(1, "icon", png);
  Write(Folder / "server/assets/" + name, png);
  // Puts partial data under both temporary names. It must neither count as the file nor survive
  // the download, as the final list of files shows.
  for (const auto* suffix : {".tmp", ".tmp.part"}) Write(Folder / "assets/" + name + suffix, png.substr(0, 20));
  StartServer(Folder / "server");
  StartPipeline(Url);
  Loader->AssetProvider->SetForcedApiType(AssetsConfig::WebRequestApiType::EngineWebRequestToFile);
  EXPECT_FALSE(Loader->IsDownloaded(1));
  EXPECT_EQ(LoadedWidth(1), 6);
  EXPECT_EQ(Downloads(), std::vector{name});
}

TEST_F(AssetPipelineThreads, AShippedFileNeedsNoServer) {
  const std::string png = PngOfWidth(7);
  const std::string name = List(1, "icon", png, "in");
  Write(Folder / "package/bundles_included/" + name, png);
  Write(Folder / "package/bundles_included.json", R"([{"Id": 1, "Quality": 100, "FileName": ")" + name + "\"}]");
  StartPipeline("");
  // Resolved without a single frame: the only early file ships with the package, so nothing has to
  // be fetched.
  EXPECT_TRUE(Loader->PreDownloadAll(Files).IsResolved());
  ScopedAssetHandle handle = Loader->LoadAssetAsync(1);
  EXPECT_EQ(LoadedWidth(handle), 7);
  EXPECT_EQ(handle->Source(), AssetSource::Stream);
  EXPECT_TRUE(Downloads().empty());
}

}  // namespace
}  // namespace Halvik
