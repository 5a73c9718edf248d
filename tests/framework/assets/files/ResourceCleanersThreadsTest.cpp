/*
 * Drives the light and the heavy cleaner frame by frame and checks when they sweep, skip, wait or
 * answer without sweeping. The loader gets a provider that never finishes a request, so a test can
 * hold a load open for as long as it likes. An unused atlas from the package is the thing to free,
 * and callbacks append to Notes, which shows whether and in what order they ran.
 */
#include "engine/ui/Sprites.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/assets/cleaning/ResourceCleanerHeavy.h"
#include "framework/assets/cleaning/ResourceCleanerLight.h"
#include "framework/assets/loading/IAssetProvider.h"
#include "tests/framework/assets/files/AssetFilesTest.h"

namespace Halvik {
namespace {

// Accepts requests and never ends them.
struct StuckAssetProvider : IAssetProvider {
  bool Load(const std::shared_ptr<AssetRequest>&) override { return true; }
  std::shared_ptr<AssetRequest> Enqueue(const AssetInfo& info, AssetRequestQueue& queue, Ref<SceneObject> parent,
                                        bool) override {
    const auto request = std::make_shared<AssetRequest>(nullptr, info, true, parent);
    queue.Enqueue(request);
    return request;
  }
  bool IsCachedLocally(const AssetInfo&) const override { return true; }
  bool IsDiskFull() const override { return false; }
  AssetProviderType ProviderType() const override { return AssetProviderType::Remote; }
  std::optional<AssetsConfig::WebRequestApiType> ForcedApiType() const override { return {}; }
  void SetForcedApiType(std::optional<AssetsConfig::WebRequestApiType>) override {}
  std::int32_t DelayMilliseconds() const override { return 0; }
  void SetDelayMilliseconds(std::int32_t) override {}
};

class ResourceCleanersThreadsTest : public AssetFilesTest {
 protected:
  ResourceCleanersThreadsTest() {
    Write(Package / "pictures/icons-0.png", Png(1));
    Write(Package / "pictures/icons.json", R"({"pages": ["icons-0.png"]})");
    Write(Package / "settings/Halvik/AssetsConfig.json", "{}");
    Loader =
        AssetsLoader::Create(*Core, std::make_shared<StuckAssetProvider>(), nullptr, {}, Core->Logger, nullptr, {});
  }

  std::shared_ptr<IResourceCleaner> Light(std::uint32_t frequency) {
    return std::make_shared<ResourceCleanerLight>(Core->Logger, Loader.get(), Clock, frequency);
  }
  std::shared_ptr<IResourceCleaner> Heavy(std::uint32_t frequency) {
    return std::make_shared<ResourceCleanerHeavy>(Core->Logger, Core->Dispatcher, Loader.get(), Clock,
                                                  Core->BackgroundWorker, *Application, frequency);
  }
  // Makes the requests one after the other. Returns "x" for each that freed an unused atlas, and "-" for the others.
  std::string Sweeps(IResourceCleaner& cleaner, int requests, bool force = true, bool forceUnload = false) {
    std::string result;
    for (int request = 0; request < requests; ++request) {
      // Only a weak pointer is kept, so the test itself does not hold the atlas alive. The lookup
      // is repeated for each request, to have an atlas to free again after a sweep.
      const std::weak_ptr<SpriteAtlas> unused = Sprites::FindAtlas("icons");
      bool isFinished = false;
      cleaner.Clean([&] { isFinished = true; }, force, forceUnload);
      EXPECT_TRUE(FramesUntil([&] { return isFinished; }));
      result += unused.expired() ? "x" : "-";
    }
    return result;
  }
  ScopedAssetHandle StartEndlessLoad() {
    ScopedAssetHandle handle = Loader->LoadAssetAsync(AssetInfo(1, "gem.png"));
    // Makes sure that the load is running before a cleaner is asked to sweep.
    EXPECT_TRUE(FramesUntil([&] { return Loader->IsCurrentlyLoadingAsset(); }));
    return handle;
  }
  IResourceCleaner::OnFinished Note(const char* text) {
    return [this, text] { Notes += text; };
  }

  std::shared_ptr<AssetsLoader> Loader;
  std::string Notes;
};

TEST_F(ResourceCleanersThreadsTest, TheLightCleanerSkipsRequestsAfterASweep) {
  EXPECT_EQ(Sweeps(*Light(0), 2), "xx");
  // A frequency of 3 skips three requests and sweeps on the fourth, so eight requests give two
  // sweeps; 0 skips none.
  EXPECT_EQ(Sweeps(*Light(3), 8), "---x---x");
}

TEST_F(ResourceCleanersThreadsTest, RequestsShareASweepAndACallbackMayRequestTheNext) {
  const auto cleaner = Light(0);
  cleaner->Clean(Note("a"));
  // The requests a and b share the first sweep. The one made inside the callback comes too late
  // for it and gets a second, hence two starts in the log.
  cleaner->Clean([&] { cleaner->Clean(Note("c")); });
  cleaner->Clean(Note("b"));
  EXPECT_TRUE(cleaner->IsCleaning());
  ASSERT_TRUE(FramesUntil([&] { return !cleaner->IsCleaning(); }));
  EXPECT_EQ(Notes, "abc");
  EXPECT_EQ(CountOf("unload unused assets - starting", Logged()), 2);
}

TEST_F(ResourceCleanersThreadsTest, ARunningLoadDelaysTheSweepForFiveSecondsAfterAReset) {
  const ScopedAssetHandle load = StartEndlessLoad();
  const auto cleaner = Light(0);
  cleaner->Clean(Note("done"));
  Frame(4);
  // The four seconds before the reset no longer count. Six more one-second frames still leave the
  // sweep waiting, and it runs with the seventh. The frames of length zero let pending work go on
  // without adding time.
  cleaner->ResetWaitTime();
  for (int second = 0; second < 6; ++second) Frame(1);
  Frame(0);
  Frame(0);
  EXPECT_EQ(Notes, "");
  Frame(1);
  Frame(0);
  EXPECT_EQ(Notes, "done");
  EXPECT_EQ(CountOf("waiting too long for bundle load...", Logged()), 1);
}

TEST_F(ResourceCleanersThreadsTest, TheHeavyCleanerServesOnlyForcedRequests) {
  const auto cleaner = Heavy(2);
  EXPECT_EQ(Sweeps(*cleaner, 2, false, true), "xx");
  EXPECT_EQ(Sweeps(*cleaner, 3, false, false), "---");
  // Here a frequency of 2 sweeps on every second forced request, unlike in the light cleaner,
  // where 3 means every fourth. The three unforced requests before have not moved the count.
  EXPECT_EQ(Sweeps(*cleaner, 4), "-x-x");

  Application->Quit();
  // After the quit a request is dropped: its callback does not run and no cleaning starts.
  cleaner->Clean(Note("late"), true);
  Frame();
  EXPECT_EQ(Notes, "");
  EXPECT_FALSE(cleaner->IsCleaning());
}

TEST_F(ResourceCleanersThreadsTest, APausedHeavyCleanerAnswersAtOnceAndCleansLater) {
  const auto cleaner = Heavy(0);
  cleaner->PauseCleaning();
  // The temporary jthread joins at the end of the statement, so the request from the other thread
  // has been made before the next frame.
  std::jthread([&] { cleaner->Clean(Note("a"), true); });
  Frame(4);
  EXPECT_EQ(Notes, "a");
  cleaner->Clean(Note("b"), true);
  // The pause is now 4.5 seconds old and still holds; the next frame brings it to 5.5, and the
  // delayed cleaning runs.
  Frame(0.5);
  EXPECT_EQ(CountOf("gc start", Logged()), 0);

  Frame(1);
  ASSERT_TRUE(FramesUntil([&] { return !cleaner->IsCleaning(); }));
  EXPECT_EQ(Notes, "ab");
  const ScopedAssetHandle load = StartEndlessLoad();  // the loader runs again
}

TEST_F(ResourceCleanersThreadsTest, APauseThatFollowsAnExpiredOneCountsAgain) {
  const auto cleaner = Heavy(0);
  cleaner->PauseCleaning();
  Frame(6);
  // The first pause has run out after six seconds, so this one starts a new period: one second in,
  // nothing is collected, and after six the request is served once.
  cleaner->PauseCleaning();
  cleaner->Clean(Note("a"), true);
  Frame(1);
  EXPECT_EQ(CountOf("gc start", Logged()), 0);
  Frame(5);
  ASSERT_TRUE(FramesUntil([&] { return !cleaner->IsCleaning(); }));
  EXPECT_EQ(CountOf("gc start", Logged()), 1);
}

}  // namespace
}  // namespace Halvik
