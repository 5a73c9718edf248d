/*
 * Checks asset downloads through the whole pipeline, against an HTTP peer run by the fixture. The
 * peer's handler notes each request in Targets, waits while IsHolding is set, and then answers
 * with Status and a whole or cut picture. Tests steer it through these shared atomics, start the
 * pipeline with the peer's URL and step frames until a load or promise ends. What they compare is
 * the width of the loaded picture, the number of requests, the stored files and the log.
 */
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "framework/assets/bundles/AssetBundleUnloadHelper.h"
#include "framework/assets/catalogue/GraphicFilesHelper.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/assets/web/AssetWebProvider.h"
#include "framework/assets/web/WebRequests.h"
#include "framework/net/NetworkEvents.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "tests/framework/assets/AssetPipelineFixture.h"
#include "tests/framework/net/Peer.h"

namespace Halvik {
namespace {

using ApiType = AssetsConfig::WebRequestApiType;

// The pipeline against a server that answers every request with the same picture, or misbehaves.
struct AssetDownloadThreads : AssetPipelineTest {
  AssetDownloadThreads() {
    // One retry after a millisecond keeps the failing cases short. The tests on parallel downloads
    // count on the limit of two.
    Configure(R"({"DownloadingRetries": 1, "RetryDelayMS": 1, "MaxConcurrentAssetsDownloading": 2})");
    Host.OnHttp = [this](const Peer::Request& request, Peer::Response& response) {
      // The target is noted before the hold, so a test can count requests that have arrived but
      // are not answered yet.
      Targets.Enqueue(std::string(request.target()));
      while (IsHolding) std::this_thread::sleep_for(std::chrono::milliseconds(1));
      response.result(Status);
      // The counter drops with each answer, so a value of 2 cuts two answers in half and leaves
      // the third whole. Zero and below mean whole pictures.
      response.body() = CutAnswers-- > 0 ? Png.substr(0, Png.size() / 2) : Png;
    };
  }
  ~AssetDownloadThreads() override {
    // A handler that still spins in the hold loop has to be let go before the host is stopped.
    IsHolding = false;
    Host.Stop();
  }

  // Renders the image's object into a 100 by 100 picture and looks for a pixel that is not fully
  // transparent, so it also notices content that is not the image's own sprite.
  static bool ShowsSomething(AssetImage& image) {
    const Picture picture = Screen::TakePictureOf(image.Host(), {100, 100});
    return std::ranges::any_of(picture.Pixels(), [](const Pixel& pixel) { return pixel.A != 0; });
  }

  const std::string Png = PngOfWidth(5);
  // Initialised after Png, whose digest becomes part of the name. It lists asset 1 for each test
  // of the fixture.
  const std::string FileName = List(1, "icon", Png);
  std::atomic<int> Status = 200;
  std::atomic<int> CutAnswers = 0;
  std::atomic<bool> IsHolding = false;
  ConcurrentQueue<std::string> Targets;
  // Declared last so that it is destroyed first, while the members its handler uses still exist.
  Peer Host;
};

TEST_F(AssetDownloadThreads, EveryKindRetriesAndStoresOnlyAFileWithTheRightDigest) {
  // The number is how many requests a kind makes before it gives up on a file whose answers are
  // all cut.
  const std::pair<ApiType, int> kinds[] = {{ApiType::EngineWebRequest, 3},
                                           {ApiType::EngineWebRequestToFile, 3},
                                           {ApiType::WebClient, 3},
                                           {ApiType::WebClientToFile, 3},
                                           {ApiType::RestClient, 2}};
  for (const auto& [kind, attempts] : kinds) {
    SCOPED_TRACE(static_cast<int>(kind));
    StartPipeline(Host.Url("http"));
    Loader->AssetProvider->SetForcedApiType(kind);
    Targets.Clear();
    // With as many cut answers as attempts, each request yields a picture that does not match its
    // digest. Nothing may be stored, and the failure is logged once, not once per attempt.
    CutAnswers = attempts;
    EXPECT_EQ(LoadedWidth(1), 0);
    EXPECT_EQ(Targets.Count(), attempts);
    EXPECT_TRUE(Downloads().empty());
    EXPECT_EQ(CountOf("unable to download graphic asset", Logged()), 1);

    // One cut answer fewer lets the last attempt succeed: for 3 attempts, two halves and then the
    // whole picture.
    CutAnswers = attempts - 1;
    EXPECT_EQ(LoadedWidth(1), 5);
    EXPECT_EQ(Downloads(), std::vector{FileName});
    // Without this the next kind would find the file in storage and send no request.
    Storage->RemoveFile("assets/" + FileName);
  }
}

TEST_F(AssetDownloadThreads, FetchesAFileOnlyOnceIfItCannotBeSaved) {
  // A plain file takes the name of the assets folder, so no download can be written below it.
  Write(Folder / "assets", "in the way of the folder");
  for (const ApiType kind : {ApiType::EngineWebRequest, ApiType::EngineWebRequestToFile, ApiType::WebClient}) {
    SCOPED_TRACE(static_cast<int>(kind));
    StartPipeline(Host.Url("http"));
    Loader->AssetProvider->SetForcedApiType(kind);
    Targets.Clear();
    EXPECT_EQ(LoadedWidth(1), 0);
    // Zero requests are accepted too, as a kind may fail before it sends anything. Fetching the
    // file again would not help, hence no retry in the log.
    EXPECT_LE(Targets.Count(), 1);
    EXPECT_EQ(CountOf("retrying", Logged()), 0);
  }
}

TEST_F(AssetDownloadThreads, APictureArrivesOnceTheServerIsBack) {
  Status = 503;
  StartPipeline(Host.Url("http"));
  SceneObject& view = Build(R"(<MultiSwitchSceneObjectActive id="wait"/><AssetImage _loading="#wait"/>)");
  AssetImage& image = *view.GetComponent<AssetImage>();
  std::string widths;
  // Runs once for the failure and again for the late success, which makes the text "none 5" in the
  // end.
  const auto onLoaded = [&](const std::shared_ptr<Sprite>& sprite) {
    widths += sprite ? std::to_string(static_cast<int>(sprite->Size().X)) : "none ";
  };
  image.LoadAssetAsync(1, onLoaded);
  ASSERT_TRUE(FramesUntil([&] { return !widths.empty(); }));
  // The failed attempts are the baseline: later requests must not add to it while the server is
  // down.
  const int firstAttempts = Targets.Count();
  EXPECT_EQ(view.GetComponent<MultiSwitch>()->State(), 1);

  // Another screen that wants the file shares the wait.
  SceneObject& screen = SceneObject::Create("screen");
  screen.AddComponent<Canvas>();
  SceneObject& place = SceneObject::Create("place", &screen);
  place.Rect().SetSize({80, 80});
  AssetImage& other = place.AddComponent<AssetImage>();
  EXPECT_FALSE(ShowsSomething(other));
  // Asks for the same failed file on 20 frames in a row. If each call started a download of its
  // own, the count would grow past the baseline.
  for (int request = 0; request < 20; ++request) {
    other.LoadAssetAsync(1);
    Frame();
  }
  EXPECT_EQ(Targets.Count(), firstAttempts);
  EXPECT_TRUE(FramesUntil([&] { return ShowsSomething(other); })) << "it has no stand-in of its own";

  Status = 200;
  ASSERT_TRUE(FramesUntil([&] { return image.CurrentSprite() && other.CurrentSprite(); }));
  EXPECT_EQ(widths, "none 5");
  EXPECT_EQ(view.GetComponent<MultiSwitch>()->State(), 0);
  // A single further request serves both images.
  EXPECT_EQ(Targets.Count(), firstAttempts + 1);
}

TEST_F(AssetDownloadThreads, RepeatsFailedDownloadsWhenTheGameConnectsAgain) {
  Status = 503;
  StartPipeline(Host.Url("http"));
  ScopedAssetHandle handle = Loader->LoadAssetAsync(1);
  EXPECT_EQ(LoadedWidth(handle), 0);
  const auto startsAfter = [&](NetworkStatusEvent::StatusType status) {
    // Drops the lines logged so far, so that only downloads started by the event are counted.
    Logged();
    Core->EventsHub->Rise(std::make_shared<NetworkStatusEvent>(status));
    for (int frame = 0; frame < 3; ++frame) Frame();
    return CountOf("downloading: ", Logged());
  };
  EXPECT_EQ(startsAfter(NetworkStatusEvent::StatusType::Connected), 0) << "the connection was not lost";
  EXPECT_EQ(startsAfter(NetworkStatusEvent::StatusType::Error), 0);
  // Only a connection that follows an error repeats the download, so the three events give 0, 0
  // and 1 starts.
  EXPECT_EQ(startsAfter(NetworkStatusEvent::StatusType::Connected), 1);
}

TEST_F(AssetDownloadThreads, FetchesOnlyOneFileInTheBackgroundOnAFullDisk) {
  const auto download = [&] {
    const Promise<> done = Loader->DownloadInBackground({1, 2, 3});
    EXPECT_TRUE(FramesUntil([&] { return !done.IsPending(); }));
  };
  for (const std::uint64_t id : {2, 3}) List(id, Format("file{0}", id), Png);
  StartPipeline(Host.Url("http"));
  SimulatedDisk::FreeBytes = 0;
  // The first file meets the full disk, and after that neither the other two files nor the two
  // later visits send a request.
  for (int visit = 0; visit < 3; ++visit) download();
  // The simulated disk is global state, so the limit must be lifted for the last download here and
  // for the tests that follow.
  SimulatedDisk::FreeBytes = SimulatedDisk::Unlimited;
  EXPECT_EQ(Targets.Count(), 1);
  download();
  EXPECT_EQ(Downloads().size(), 3u);
}

TEST_F(AssetDownloadThreads, GoesOnAfterAFileThatCannotBeSavedForAnotherReason) {
  List(2, "other", Png);
  // A folder with content takes the exact name of file 1, so that file cannot be put in place
  // while its neighbours can.
  std::filesystem::create_directories(Folder / "assets/" + FileName + "/obstacle");
  StartPipeline(Host.Url("http"));
  const Promise<> done = Loader->DownloadInBackground({1, 2});
  EXPECT_TRUE(FramesUntil([&] { return !done.IsPending(); }));
  // Unlike a full disk, this failure concerns one file only, so the second is still requested.
  EXPECT_EQ(Targets.Count(), 2);
}

TEST_F(AssetDownloadThreads, ReportsTheStatusOfARefusal) {
  Status = 404;
  std::vector<std::int32_t> retries;
  // Runs one download without the pipeline and returns the error it ends with. A download that
  // succeeds throws a different exception, which fails the test.
  const auto errorOf = [&](const std::string& url) -> WebRequestException {
    const Promise<> done = FileDownload::Create(ApiType::EngineWebRequest)
                               ->Get({.Url = url,
                                      .TimeoutSeconds = 60,
                                      .OnRetry = [&](std::int32_t retry) { retries.push_back(retry); },
                                      .FilePath = "assets/" + FileName});
    EXPECT_TRUE(FramesUntil([&] { return !done.IsPending(); }));
    try {
      done.Get();
    } catch (const WebRequestException& error) {
      return error;
    }
    throw std::logic_error("the download succeeded");
  };
  const WebRequestException refused = errorOf(Host.Url("http"));
  EXPECT_TRUE(refused.IsImportant);
  EXPECT_EQ(refused.StatusCode, 404);
  // Checked before the second call, because both downloads add their retries to the same list.
  EXPECT_EQ(retries, std::vector{1});
  // Nothing is expected to listen on this port, so there is no HTTP status to report and the code
  // stays 0.
  const WebRequestException unanswered = errorOf("http://127.0.0.1:1/");
  EXPECT_FALSE(unanswered.IsImportant);
  EXPECT_EQ(unanswered.StatusCode, 0);
}

TEST_F(AssetDownloadThreads, BuildsTheAddressFromTheServerAndTheEscapedName) {
  List(2, "a b?#", Png);
  // The address ends in three slashes, of which one may remain before the file name.
  StartPipeline(Host.Url("http", "/files///"));
  EXPECT_EQ(LoadedWidth(2), 5);
  // Space, question mark and hash become %20, %3F and %23. Left as they are, the last two would
  // end the path of the URL.
  EXPECT_EQ(Targets.Dequeue(), "/files/a%20b%3F%23_" + Crypto::GenerateMd5(Png) + ".png");
}

TEST_F(AssetDownloadThreads, GoesOnAfterRequestsThatCannotStart) {
  StartPipeline("");
  // Three failures are one more than the two download slots, so a slot that was not given back
  // would show up in the loads below.
  for (int attempt = 0; attempt < 3; ++attempt) EXPECT_EQ(LoadedWidth(1), 0);
  EXPECT_EQ(CountOf("cannot get asset url", Logged()), 3);
  Generator->ServerUrl = Host.Url("http");
  Loader->AssetProvider->SetForcedApiType(static_cast<ApiType>(9));
  EXPECT_EQ(LoadedWidth(1), 0);
  // The name leads out of the assets folder, so the load has to end without a request.
  ScopedAssetHandle escaping = Loader->LoadAssetAsync(AssetInfo(2, "../settings.png"));
  EXPECT_EQ(LoadedWidth(escaping), 0);
  EXPECT_EQ(Targets.Count(), 0);
  Loader->AssetProvider->SetForcedApiType({});
  EXPECT_EQ(LoadedWidth(1), 5);
}

TEST_F(AssetDownloadThreads, LimitsParallelDownloadsWithoutDelayingLocalFiles) {
  // Width 9 tells the local picture from the downloaded ones, which have width 5.
  Write(Folder / "assets/" + List(9, "local", PngOfWidth(9)), PngOfWidth(9));
  StartPipeline(Host.Url("http"));
  IsHolding = true;
  std::vector<ScopedAssetHandle> handles;
  for (std::uint64_t id = 2; id <= 5; ++id) {
    List(id, Format("file{0}", id), Png);
    handles.push_back(Loader->LoadAssetAsync(id));
  }
  ASSERT_TRUE(FramesUntil([&] { return Targets.Count() >= 2; }));
  // Both download slots are held by the silent server here, yet the local file has to load.
  EXPECT_EQ(LoadedWidth(9), 9);
  EXPECT_EQ(CountOf("downloading: ", Logged()), 2);
  // Index 2 is asset 4, which still waits for a slot. Released now, it is never requested, so 3 of
  // the 4 files reach the server.
  handles[2].Reset();
  IsHolding = false;
  for (const int index : {0, 1, 3}) EXPECT_EQ(LoadedWidth(handles[index]), 5);
  EXPECT_EQ(Targets.Count(), 3);
}

TEST_F(AssetDownloadThreads, AFileThatIsRequestedAgainDuringItsDownloadIsFetchedOnce) {
  StartPipeline(Host.Url("http"));
  IsHolding = true;
  ScopedAssetHandle handle = Loader->LoadAssetAsync(1);
  ASSERT_TRUE(FramesUntil([&] { return Targets.Count() == 1; }));
  // Gives up the only handle while the request is open and asks again at once. The second load
  // must join the running download.
  handle.Reset();
  handle = Loader->LoadAssetAsync(1);
  // The server still holds its answer here, so the loader's count reaches zero before the download
  // has ended.
  ASSERT_TRUE(FramesUntil([&] { return Loader->LoadingCount() == 0; }));
  IsHolding = false;
  EXPECT_EQ(LoadedWidth(handle), 5);
  EXPECT_EQ(Targets.Count(), 1);
}

TEST_F(AssetDownloadThreads, DownloadsAFileOfTheWrongSizeAgainIfAskedToCheck) {
  Configure(R"({"CheckFileSize": true})");
  // The name is right but the content is one byte short, which only the size check can notice.
  Write(Folder / "assets/" + FileName, Png.substr(1));
  StartPipeline(Host.Url("http"));
  EXPECT_EQ(LoadedWidth(1), 5);
  // A fresh pipeline finds the replaced file with the right size, so the total stays at one
  // request.
  StartPipeline(Host.Url("http"));
  EXPECT_EQ(LoadedWidth(1), 5);
  EXPECT_EQ(Targets.Count(), 1);
}

TEST_F(AssetDownloadThreads, RemovesOldVersionsOnlyIfTheGameAsksForIt) {
  for (const bool cleans : {false, true}) {
    Storage->RemoveFile("assets/" + FileName);
    // Has the same name as the asset but another digest, as an older version would.
    Write(Folder / "assets/icon_" + std::string(32, '0') + ".png", "old");
    StartPipeline(Host.Url("http"), cleans);
    EXPECT_EQ(LoadedWidth(1), 5);
    // With cleaning only the new file is left, without it the old one stays beside it.
    EXPECT_EQ(Downloads().size(), cleans ? 1u : 2u);
  }
}

TEST_F(AssetDownloadThreads, ShowsAShippedCopyOfLowerQualityUntilTheBetterOneArrives) {
  Write(Folder / "package/bundles_included/small.png", PngOfWidth(2));
  // Describes a shipped picture for asset 1 with quality 50. Its width of 2 tells it from the
  // server's 5.
  Write(Folder / "package/bundles_included.json", R"([{"Id": 1, "Quality": 50, "FileName": "small.png"}])");
  StartPipeline("");
  Core->RemoveService<AssetsLoader>();
  const auto provider = std::make_shared<AssetWebProvider>(AssetWebProvider::Setup{
      .FileStorage = Storage,
      .BackgroundWorker = Core->BackgroundWorker,
      .Logger = Core->Logger,
      .UnloadHelper = Generator->Host().GetComponent<AssetBundleUnloadHelper>(),
      .Verifier = std::make_shared<GraphicFilesHelper>(
          nullptr, Core->BackgroundWorker, Storage, Core->Logger, nullptr,
          std::map<std::uint64_t, GraphicFilesHelper::FileInfo>{{1, {1, "small.png", 50}}}),
      .FileLoaders = Generator->FileLoadersProvider,
      .CdnAddress = [this] { return Host.Url("http"); },
  });
  // Only a raw pointer is kept, so the loader lives as long as its owner elsewhere does.
  Loader = AssetsLoader::Create(*Core, provider, Converter, {}, Core->Logger, nullptr, nullptr).get();

  IsHolding = true;
  // Declared before the handle, so it outlives the callback that writes to it.
  bool isUpdated = false;
  ScopedAssetHandle handle = Loader->LoadAssetAsync(1);
  handle.OnUpdated([&](AssetHandle&) { isUpdated = true; });
  // The server is still silent, so this width can only come from the shipped copy. The same handle
  // later turns to the better picture.
  EXPECT_EQ(LoadedWidth(handle), 2);
  IsHolding = false;
  ASSERT_TRUE(FramesUntil([&] { return isUpdated; }));
  EXPECT_EQ(LoadedWidth(handle), 5);
}

TEST_F(AssetDownloadThreads, QuitsWhileTheServerIsSilent) {
  StartPipeline(Host.Url("http"));
  Loader->AssetProvider->SetForcedApiType(ApiType::WebClientToFile);
  IsHolding = true;
  std::vector<ScopedAssetHandle> handles;
  // Lists 39 assets for two slots, so 37 are still waiting when the game quits.
  for (std::uint64_t id = 2; id <= 40; ++id) {
    List(id, Format("file{0}", id), Png);
    handles.push_back(Loader->LoadAssetAsync(id));
  }
  ASSERT_TRUE(FramesUntil([&] { return Targets.Count() == 2; }));
  Application->Quit();
  // Must be taken before the services go, since Loader is a raw pointer.
  const std::weak_ptr<IAssetProvider> provider = Loader->AssetProvider;
  Services::SetServiceLocator(nullptr);
  Core = nullptr;
  // The provider expires once its last owner lets go of it. The server never answers during this
  // wait, so shutdown cannot depend on a reply; the time limit turns a hang into a failure.
  for (const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60); !provider.expired();) {
    ASSERT_LT(std::chrono::steady_clock::now(), end);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_TRUE(Downloads().empty());
}

}  // namespace
}  // namespace Halvik
