/*
 * Tests the loader's queue and handles without network or disk, with a provider that answers only
 * when the test says so. A request goes from the loader's queue to Load, which parks it in
 * Started; Next pumps frames until one arrives and checks its id, and the test then serves or
 * fails it. Because the test picks the moment of each answer, it can place a release, a second
 * request or a pause exactly between start and end. The expected ids in Next also check the order
 * in which requests start.
 */
#include "framework/assets/cache/AssetsCache.h"
#include "tests/framework/assets/AssetPipelineFixture.h"

namespace Halvik {
namespace {

// Collects the requests for the test to end.
class HandDrivenProvider : public IAssetProvider {
 public:
  static constexpr std::uint64_t LocalId = 8;
  static constexpr std::uint64_t RefusedId = 9;

  // A refused request is not parked, so Next never sees it. The loader has to finish its handle by
  // itself.
  bool Load(const std::shared_ptr<AssetRequest>& request) override {
    if (request->Handle->Id() == RefusedId) return false;
    Started.Enqueue(request);
    return true;
  }
  std::shared_ptr<AssetRequest> Enqueue(const AssetInfo& info, AssetRequestQueue& queue, Ref<SceneObject> parent,
                                        bool downloadOnly) override {
    // Local files go to the front of the queue and all others to the back, so a local file does
    // not wait behind downloads.
    const bool isLocal = IsCachedLocally(info);
    auto request = std::make_shared<AssetRequest>(nullptr, info, isLocal, std::move(parent), nullptr, downloadOnly);
    isLocal ? queue.EnqueueFirst(request) : queue.Enqueue(request);
    return request;
  }
  bool IsCachedLocally(const AssetInfo& info) const override { return info.ID == LocalId; }
  bool IsDiskFull() const override { return false; }
  AssetProviderType ProviderType() const override { return AssetProviderType::Remote; }
  std::optional<AssetsConfig::WebRequestApiType> ForcedApiType() const override { return {}; }
  void SetForcedApiType(std::optional<AssetsConfig::WebRequestApiType>) override {}
  std::int32_t DelayMilliseconds() const override { return 0; }
  void SetDelayMilliseconds(std::int32_t) override {}

  // Holds started requests until Next takes them. A count above 0 means that the loader has passed
  // on work the test has not seen yet.
  AssetRequestQueue Started;
};

struct AssetsLoaderThreads : AssetPipelineTest {
  AssetsLoaderThreads() {
    // Two requests at a time, written before the loader is created. The tests on limits depend on
    // this number.
    Configure(R"({"MaxConcurrentAssetsLoading": 2})");
    // Files 1 and 2 have the type "in", file 8 has "pre" and the others have none. Tests of early
    // downloads rely on this split.
    for (std::uint64_t id = 1; id <= 9; ++id)
      List(id, Format("file{0}", id), "x", id <= 2 ? "in" : id == 8 ? "pre" : "");
    Loader = AssetsLoader::Create(*Core, Provider, Converter, {Cache}, Core->Logger, nullptr, nullptr).get();
  }

  // Waits for the next request to reach the provider.
  std::shared_ptr<AssetRequest> Next(std::uint64_t expectedId) {
    // Throws instead of recording a failure, because there would be no request to dequeue and
    // return.
    if (!FramesUntil([&] { return Provider->Started.Count() > 0; })) throw std::runtime_error("no request started");
    auto request = Provider->Started.Dequeue();
    EXPECT_EQ(request->Handle->Id(), expectedId);
    return request;
  }
  // DownloadComplete returns true when the request wanted only the file, and then nothing more is
  // due. Otherwise the request gets a sprite 3 wide, which is why the tests expect a width of 3.
  static void Serve(AssetRequest& request) {
    if (!request.DownloadComplete()) request.Complete(std::make_shared<AssetResourceSprite>(SpriteOfSize(3, 1)));
  }

  const std::shared_ptr<HandDrivenProvider> Provider = std::make_shared<HandDrivenProvider>();
  const std::shared_ptr<IAssetCache> Cache = std::make_shared<AssetsCache<Sprite, CachedSprite>>(1);
};

TEST_F(AssetsLoaderThreads, SharesOneHandleAndServesLaterRequestsFromTheCache) {
  ScopedAssetHandle first = Loader->LoadAssetAsync(1);
  // Asking by name finds the handle already made for the id, so one request serves both holders.
  ScopedAssetHandle second = Loader->LoadAssetAsync("file1");
  EXPECT_EQ(first.Get(), second.Get());
  EXPECT_EQ(first->ReferenceCount(), 2);
  const auto request = Next(1);
  Serve(*request);
  // The request has already been completed, so a late failure must change nothing.
  request->Fail();
  EXPECT_EQ(LoadedWidth(first), 3);
  EXPECT_FALSE(Loader->IsLoading());
  first.Reset();
  EXPECT_FALSE(Loader->AllAssetsAreReleased());
  second.Reset();
  EXPECT_TRUE(Loader->AllAssetsAreReleased());

  first = Loader->LoadAssetAsync(1);
  EXPECT_EQ(first->Source(), AssetSource::Cache);
  // Three loads of the same file, one of them from the cache, leave a single entry.
  EXPECT_EQ(Loader->GraphicsRequestedInCurrentSession(), std::vector<std::uint64_t>{1});
  first.Reset();
  Loader->CleanReleased();
  EXPECT_TRUE(Loader->GetAllHandles().empty());
}

TEST_F(AssetsLoaderThreads, AnswersUnknownFilesImmediately) {
  for (const std::uint64_t id : {0, 77}) {
    EXPECT_FALSE(Loader->TryLoadAssetAsync(id));
    EXPECT_FALSE(Loader->HasAsset(id));
    // An unlisted id still gives a usable handle, already completed and released, and its
    // listeners still run. Callers need no null check here, unlike with TryLoadAssetAsync.
    ScopedAssetHandle handle = Loader->LoadAssetAsync(id);
    EXPECT_TRUE(handle->IsCompleted() && handle->IsReleased());
    EXPECT_EQ(LoadedWidth(handle), 0);
  }
  EXPECT_EQ(CountOf("cannot find graphic", Logged()), 1);
  EXPECT_TRUE(Loader->GetAllHandles().empty());
}

TEST_F(AssetsLoaderThreads, TriesAFailedFileAgainOnceItsHoldersAreGone) {
  ScopedAssetHandle failed = Loader->LoadAssetAsync(1);
  Next(1)->Fail();
  EXPECT_EQ(LoadedWidth(failed), 0);
  // While someone holds the failed handle, a new load gets that same handle and starts no request.
  // Only after the last release does the file get another try.
  EXPECT_EQ(Loader->LoadAssetAsync(1).Get(), failed.Get());
  failed.Reset();
  ScopedAssetHandle again = Loader->LoadAssetAsync(1);
  Serve(*Next(1));
  EXPECT_EQ(LoadedWidth(again), 3);
}

TEST_F(AssetsLoaderThreads, CompletesARequestThatTheProviderRefuses) {
  // The handle completes without a picture, so nobody waits forever on a refused request.
  EXPECT_EQ(LoadedWidth(HandDrivenProvider::RefusedId), 0);
  EXPECT_FALSE(Loader->IsLoading());
}

TEST_F(AssetsLoaderThreads, LimitsRequestsInProgressAndDropsReleasedOnes) {
  std::vector<ScopedAssetHandle> handles;
  for (std::uint64_t id = 1; id <= 5; ++id) handles.push_back(Loader->LoadAssetAsync(id));
  const auto first = Next(1);
  const auto second = Next(2);
  // Five were asked for and two are in progress, so three wait.
  EXPECT_EQ(Loader->LoadingCount(), 3);
  // File 3 is released while it waits. When file 1 fails and frees a place, the place goes to file
  // 4.
  handles[2].Reset();
  first->Fail();
  const auto fourth = Next(4);

  // Requests in progress may still finish during the pause, but file 5 stays in the queue. That is
  // why something is still loading while nothing is in progress.
  Loader->PauseLoading();
  Serve(*second);
  Serve(*fourth);
  EXPECT_EQ(LoadedWidth(handles[3]), 3);
  EXPECT_FALSE(Loader->IsCurrentlyLoadingAsset());
  EXPECT_TRUE(Loader->IsLoading());
  Loader->ResumeLoading();
  Next(5);
}

TEST_F(AssetsLoaderThreads, LoadsAFileOfTheDeviceWhileDownloadsHang) {
  std::vector<ScopedAssetHandle> handles;
  for (std::uint64_t id = 1; id <= 3; ++id) handles.push_back(Loader->LoadAssetAsync(id));
  // The braces evaluate from left to right, so file 1 is taken before file 2. Both stay unanswered
  // and use up the limit of two.
  const std::vector hanging{Next(1), Next(2)};
  ScopedAssetHandle local = Loader->LoadAssetAsync(HandDrivenProvider::LocalId);
  Serve(*Next(HandDrivenProvider::LocalId));
  EXPECT_EQ(LoadedWidth(local), 3);
  EXPECT_EQ(Loader->LoadingCount(), 1) << "the third download still waits";
}

TEST_F(AssetsLoaderThreads, AnAbandonedRequestDoesNotEndItsSuccessor) {
  ScopedAssetHandle handle = Loader->LoadAssetAsync(1);
  const auto abandoned = Next(1);
  handle.Reset();
  handle = Loader->LoadAssetAsync(1);
  const auto successor = Next(1);
  // Two requests for one id are alive here. The end of the released one must not finish the handle
  // or free the place of the newer one.
  abandoned->Fail();
  EXPECT_TRUE(Loader->IsCurrentlyLoadingAsset());
  Serve(*successor);
  EXPECT_EQ(LoadedWidth(handle), 3);
}

// The view takes over the handle of the running pre-download, so the request must now also deliver
// the asset and not just the file.
TEST_F(AssetsLoaderThreads, AViewJoinsAPreDownloadAndGetsTheAsset) {
  int calls = 0;
  EXPECT_TRUE(Loader->PreDownload(1, [&] { ++calls; }));
  const auto request = Next(1);
  ScopedAssetHandle view = Loader->LoadAssetAsync(1);
  EXPECT_EQ(view.Get(), request->Handle.get());
  EXPECT_TRUE(Loader->PreDownload(1, [&] { ++calls; }));
  Serve(*request);
  Frame();
  EXPECT_EQ(LoadedWidth(view), 3);
  EXPECT_EQ(calls, 2);
  // Only the view's reference is left; the pre-download has given up its own.
  EXPECT_EQ(view->ReferenceCount(), 1);
}

TEST_F(AssetsLoaderThreads, AViewThatLeavesDoesNotCancelAPreDownload) {
  bool isDone = false;
  ScopedAssetHandle view = Loader->LoadAssetAsync(1);
  Loader->PreDownload(1, [&] { isDone = true; });
  // The pre-download still needs the file, so the request stays alive without the view and its
  // callback runs.
  view.Reset();
  Serve(*Next(1));
  Frame();
  EXPECT_TRUE(isDone);
  EXPECT_TRUE(Loader->AllAssetsAreReleased());
}

TEST_F(AssetsLoaderThreads, AViewThatAsksJustAsAPreDownloadEndsGetsARequestOfItsOwn) {
  Loader->PreDownload(1, nullptr);
  const auto download = Next(1);
  // The download has ended, but no frame has run since, so its listeners have not been told.
  // Joining it now would leave the view without an asset.
  EXPECT_TRUE(download->DownloadComplete());
  ScopedAssetHandle view = Loader->LoadAssetAsync(1);  // before the download's listeners have run
  Serve(*Next(1));
  EXPECT_EQ(LoadedWidth(view), 3);
  EXPECT_FALSE(download->Handle->IsCompleted());
}

TEST_F(AssetsLoaderThreads, PreDownloadsAllEarlyFilesEvenIfSomeFail) {
  int calls = 0;
  // Neither call starts a download, and just one of the two callbacks runs.
  EXPECT_FALSE(Loader->PreDownload(HandDrivenProvider::LocalId, [&] { ++calls; }));
  EXPECT_FALSE(Loader->PreDownload(77, [&] { ++calls; }));
  EXPECT_EQ(calls, 1);

  // Catalogue lines without a usable version: an empty list and broken JSON. They must not stop
  // the early downloads.
  Files.ProcessLine("20,unbuilt,png,pre,[]");
  Files.ProcessLine("21,damaged,png,pre,[[");
  std::vector<float> progress;
  const Promise<> done = Loader->PreDownloadAll(Files, [&](float fraction) { progress.push_back(fraction); });
  Next(1)->Fail();
  Serve(*Next(2));
  Frame();
  EXPECT_TRUE(done.IsResolved());
  // Only files 1 and 2 reach the provider, yet progress moves in quarters up to 1. The failed file
  // 1 counts as finished like the others.
  EXPECT_EQ(progress, (std::vector{0.25f, 0.5f, 0.75f, 1.0f}));
  // Pre-downloading stores files but builds no sprites, so the cache stays empty.
  EXPECT_EQ(Cache->CurrentCacheSizeBytes(), 0);
}

TEST_F(AssetsLoaderThreads, DownloadsInTheBackgroundOneFileAtATime) {
  EXPECT_TRUE(Loader->DownloadInBackground({HandDrivenProvider::LocalId}).IsResolved());
  std::vector<float> progress;
  // Five ids with one unknown and one repeated lead to three requests. Progress is counted in
  // quarters, and one quarter passes without a report, hence the step from 0.25 to 0.75.
  const Promise<> done = Loader->DownloadInBackground({1, 77, 1, 2, 3}, [&](float part) { progress.push_back(part); });
  for (const std::uint64_t id : {1, 2, 3}) {
    const auto request = Next(id);
    // Nothing waits behind the running file, so the next one is requested only after this one
    // ends.
    EXPECT_EQ(Loader->LoadingCount() + Provider->Started.Count(), 0);
    Serve(*request);
  }
  EXPECT_TRUE(FramesUntil([&] { return done.IsResolved(); }));
  EXPECT_EQ(progress, (std::vector{0.25f, 0.75f, 1.0f}));
}

TEST_F(AssetsLoaderThreads, ANewBackgroundDownloadStopsThePreviousOne) {
  const Promise<> first = Loader->DownloadInBackground({1, 2});
  const auto running = Next(1);
  const Promise<> second = Loader->DownloadInBackground({3, 4});
  EXPECT_TRUE(first.IsRejected());
  // The running file of the stopped download may still end normally. File 2 is never requested,
  // and the next request is file 3.
  Serve(*running);
  Next(3);
  Loader->StopBackgroundDownload();
  EXPECT_TRUE(second.IsRejected());
}

TEST_F(AssetsLoaderThreads, ShutDownReleasesEveryHandle) {
  const ScopedAssetHandle handle = Loader->LoadAssetAsync(1);
  const ScopedAssetHandle shared = handle.Share();
  Loader->ShutDown();
  // A count of -1 marks a released handle. Shutdown sets it although two holders remain and the
  // request is still open.
  EXPECT_EQ(handle->ReferenceCount(), -1);
  EXPECT_TRUE(Loader->AllAssetsAreReleased());
}

}  // namespace
}  // namespace Halvik
