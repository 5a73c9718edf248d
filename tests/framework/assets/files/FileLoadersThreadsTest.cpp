/*
 * Checks the path from a file to a finished resource: a provider picks a loader by extension and
 * variant, the loader works with the background worker and the dispatcher, and the request's
 * handle receives the result. `Start` and `LoadShipped` begin on another thread, and `Await` runs
 * frames until the handle is complete. Failures must end in the shared empty resource, with an
 * error in the log and no bundle left open. `StreamingAssetLoader` does the same for files shipped
 * in the package, passing them to the same loaders.
 */
#include "engine/app/UnusedAssets.h"
#include "engine/draw/Sprite.h"
#include "framework/assets/bundles/AssetBundleWrapper.h"
#include "framework/assets/catalogue/IAssetsVerifier.h"
#include "framework/assets/loaders/AssetBundleFileLoader.h"
#include "framework/assets/loaders/FileLoadersProvider.h"
#include "framework/assets/loaders/PngFileLoader.h"
#include "framework/assets/loaders/StreamingAssetLoader.h"
#include "tests/framework/assets/files/AssetFilesTest.h"

namespace Halvik {
namespace {

class FileLoadersThreadsTest : public AssetFilesTest {
 protected:
  using Request = std::shared_ptr<AssetRequest>;

  // Accepts a single name, so the tests can tell a match of the verifier from a match in the list.
  struct SdVerifier : IAssetsVerifier {
    bool IsValidForLowestQuality(std::uint64_t, std::string_view name) const override { return name == "sd.png"; }
  };

  FileLoadersThreadsTest() {
    // Two loaders share the extension "bundle" and differ in their variant.
    for (const bool cleanNames : {true, false}) {
      Loaders->Add(std::make_shared<AssetBundleFileLoader>(Core->Logger, Core->Dispatcher, Core->BackgroundWorker,
                                                           cleanNames, &Helper));
    }
    Loaders->Add(std::make_shared<PngFileLoader>(Core->Logger, Storage, Core->Dispatcher, Core->BackgroundWorker));
  }

  static Request NewRequest(const std::string& fileName, bool downloadOnly = false) {
    return std::make_shared<AssetRequest>(nullptr, AssetInfo(7, fileName), true, nullptr, nullptr, downloadOnly);
  }
  // Starts loading from another thread, as the loading process does.
  Request Start(const std::string& fileName, std::optional<std::string> content) {
    // No content means that the file is not written at all, unlike an empty string, which writes
    // an empty file.
    if (content) Write(Folder / fileName, *content);
    const Request request = NewRequest(fileName);
    request->Handle->SetFullPath(Folder / fileName);
    // The temporary `jthread` joins at the end of the statement, so `Load` has returned and the
    // captured references are still alive. Loading itself may go on.
    std::jthread([&] { Loaders->GetFileLoader(request->AssetInfo().Type)->Load(request); });
    return request;
  }
  std::shared_ptr<IAssetResource> Await(const Request& request) {
    EXPECT_TRUE(FramesUntil([&] { return request->Handle->IsCompleted(); }));
    return request->Handle->GetResource();
  }
  std::shared_ptr<IAssetResource> Load(const std::string& fileName, std::optional<std::string> content) {
    return Await(Start(fileName, std::move(content)));
  }

  std::shared_ptr<StreamingAssetLoader> Ship(std::optional<std::string> list) {
    // Without a list the package has no list file at all, which differs from the empty list "[]".
    if (list) Write(Package / "bundles_included.json", *list);
    return std::make_shared<StreamingAssetLoader>(Core->Logger, Core->Dispatcher, Core->BackgroundWorker, Loaders,
                                                  &Helper, Storage, std::make_shared<SdVerifier>());
  }
  std::shared_ptr<IAssetResource> LoadShipped(StreamingAssetLoader& loader, const std::string& fileName) {
    const Request request = NewRequest(fileName);
    std::jthread([&] { loader.Load(request); });
    return Await(request);
  }

  const Entries TwoTemplates{{"A.xml", R"(<template name="A"/>)"}, {"B.xml", R"(<template name="B"/>)"}};
  const std::shared_ptr<FileLoadersProvider> Loaders = std::make_shared<FileLoadersProvider>(Core->Logger);
};

TEST_F(FileLoadersThreadsTest, ChoosesALoaderByExtensionAndVariant) {
  EXPECT_EQ(Loaders->GetFileLoader("bundle", 1)->Variant(), 1);
  // The unknown variant 5 falls back to a registered one instead of failing. For "png" the same
  // fallback also reports the difference.
  EXPECT_EQ(Loaders->GetFileLoader("bundle", 5)->Variant(), 1);
  EXPECT_EQ(Loaders->GetFileLoader("png", 1)->Extension(), "png");
  // Extensions are case-sensitive.
  EXPECT_EQ(Loaders->GetFileLoader("PNG"), nullptr);
  Loaders->Add(Loaders->GetFileLoader("png"));
  const std::string log = Logged();
  EXPECT_EQ(CountOf("different variant (expected: 1 current: 0)", log), 1);
  EXPECT_EQ(CountOf("missing file loader for file extension: PNG", log), 1);
  EXPECT_EQ(CountOf("file loader already exists", log), 1);
}

TEST_F(FileLoadersThreadsTest, APictureBecomesASprite) {
  const auto sprite = Load("gem.png", Png(6, 4))->Get<Sprite>();
  ASSERT_TRUE(sprite);
  EXPECT_EQ(sprite->Name(), "gem.png");
  EXPECT_EQ(sprite->Size(), (Vector2{6, 4}));
  EXPECT_EQ(sprite->Page()->Pixels()->At(5, 3), (Pixel{255, 0, 0, 255}));
}

TEST_F(FileLoadersThreadsTest, TheDeveloperDelayAppliesOnlyToDeveloperBuilds) {
  Loaders->SetDelayMilliseconds(500);
  // Waiting runs frames in which no game time passes, so a delay of 500 ms would never end here.
  // Completion proves that it was skipped.
  EXPECT_TRUE(Load("gem.png", Png(1))->Get<Sprite>());

  const DeviceInfo developerBuild(true, {.IsProdBuild = false});
  const std::size_t sequences = Sequences::Count();
  const Request request = Start("gem.png", Png(1));
  // The delay runs as a sequence, and its start is awaited first; otherwise the next frame's time
  // could pass before the delay began.
  ASSERT_TRUE(FramesUntil([&] { return Sequences::Count() > sequences; }));
  Frame(0.25);
  EXPECT_FALSE(request->Loaded());
  // 0.25 s is short of the delay of 0.5 s, and 0.25 + 0.3 = 0.55 s is past it.
  Frame(0.3);
  EXPECT_TRUE(request->Loaded());
}

TEST_F(FileLoadersThreadsTest, TheBundleNameAndContentDecideTheResource) {
  const std::string hash = "_0123456789abcdef0123456789abcdef.bundle";
  // The text after the last double underscore names the wanted template, with the digest and
  // extension removed: "a_set__x__B" gives "B", not "x__B".
  EXPECT_EQ(Load("a_set__x__B" + hash, Zip(TwoTemplates))->Get<SceneObject>()->Name(), "B");
  // A template that is not found gives the first one instead, with a message in the log.
  EXPECT_EQ(Load("set__C" + hash, Zip(TwoTemplates))->Get<SceneObject>()->Name(), "A");
  EXPECT_EQ(CountOf("prefab C not found, loading first found\nasset id: 7found prefab: A", Logged()), 1);
  // Without a double underscore in the name, several templates come back as an array.
  EXPECT_EQ(Load("set.bundle", Zip(TwoTemplates))->GetArray().size(), 2u);

  EXPECT_TRUE(Load("one.bundle", Zip({{"a.png", Png(1)}}))->Get<Sprite>());
  // Several pictures without a template give an array of sprites alone, one for each picture.
  const AssetObjects sheet = Load("sheet.bundle", Zip({{"a.png", Png(1)}, {"b.png", Png(1)}}))->GetArray();
  ASSERT_EQ(sheet.size(), 2u);
  EXPECT_TRUE(std::dynamic_pointer_cast<Sprite>(sheet[0]) && std::dynamic_pointer_cast<Sprite>(sheet[1]));
}

TEST_F(FileLoadersThreadsTest, ABadFileGivesOneErrorAndAnEmptyResource) {
  const std::tuple<std::string, std::optional<std::string>, const char*> cases[] = {
      {"missing.png", std::nullopt, "cannot load file: "},
      {"empty.png", "", "data is not byte[] : "},
      {"cut.png", Png(8).substr(0, 40), "error loading file by png file loader"},
      {"huge.png", Png(4097), "the picture is too large"},
      {"missing.bundle", std::nullopt, "cannot open asset bundle"},
      {"text.bundle", "text", "not a ZIP archive"},
      {"empty.bundle", Zip({}), "wrong amount of game objects in bundle"},
      {"empty__A.bundle", Zip({}), "cannot load prefab from asset bundle"},
      {"typo.bundle", Zip({{"A.xml", R"(<template name="A"><Imag/></template>)"}}), "exception loading"},
      {"typo__A.bundle", Zip({{"A.xml", R"(<template name="A"><Imag/></template>)"}}), "there is no component"},
  };
  for (const auto& [name, content, message] : cases) {
    SCOPED_TRACE(name);
    // The same shared instance comes back for every failure, so the comparison is by pointer.
    EXPECT_EQ(Load(name, content), EmptyResource::Instance());
    // A failed bundle that stayed marked as loaded would make the next opening of that name wait.
    EXPECT_FALSE(Helper.IsLoaded(name));
    const std::string log = Logged();
    EXPECT_EQ(CountOf(message, log), 1) << log;
  }
}

TEST_F(FileLoadersThreadsTest, AReleaseAtAnyMomentLeavesNoBundleOpen) {
  for (int frames = 0; frames < 6; ++frames) {
    const Request request = Start("set.bundle", Zip(TwoTemplates));
    int frame = 0;
    // The condition is tested before each frame, so exactly `frames` frames pass: with 0 the
    // release comes at once, with 5 after five frames.
    ASSERT_TRUE(FramesUntil([&] { return frame++ == frames; }));
    request->Handle->Release();
    // A released request must still finish, and the next round opens the same bundle name again.
    ASSERT_TRUE(FramesUntil([&] { return request->Loaded(); }));
    EXPECT_FALSE(Helper.IsLoaded("set.bundle")) << frames;
  }
}

TEST_F(FileLoadersThreadsTest, UnloadingAndDroppingOnAnotherThreadNeverWaitsForTheMainThread) {
  const Request request = Start("set__A.bundle", Zip(TwoTemplates));
  auto prototype = Await(request)->Get<SceneObject>();
  const Ref<SceneObject> watched = prototype.get();
  const auto wrapper = request->Handle->GetResource()->AssetBundle();
  // The join blocks the main thread until `Unload` returns. If it waited for the main thread, the
  // test would hang here.
  std::jthread([&] { wrapper->Unload(false); });
  Frame();
  EXPECT_FALSE(wrapper->IsValid());

  // With the handle released, `prototype` is the test's last hold on the template, and it is
  // dropped on the other thread. The object itself goes by the end of the next main-thread frame.
  request->Handle->Release();
  std::jthread([&] { prototype = nullptr; });
  UnloadUnusedAssets();
  Frame();
  EXPECT_FALSE(watched);
}

TEST_F(FileLoadersThreadsTest, KnowsTheShippedFilesByNameAndQuality) {
  using enum DeviceGraphicsQuality;
  EXPECT_FALSE(Ship(std::nullopt)->HasAsset({1, "hd.png"}, HD));
  // The list breaks off after a complete entry, and that entry must not be used either.
  EXPECT_FALSE(Ship(R"([{"Id": 1, "Quality": 100, "FileName": "hd.png"}, {)")->HasAsset({1, "hd.png"}, HD));
  EXPECT_EQ(CountOf("cannot read the list of shipped assets", Logged()), 1);

  const auto shipped = Ship(R"([{"Id": 1, "Quality": 100, "FileName": "hd.png"},
      {"Id": 1, "Quality": 50, "FileName": "other.png"}, {"Id": 2, "Quality": 50, "FileName": "sd.png"}])");
  // One id may be listed once for each quality; here HD is 100 and SD is 50.
  EXPECT_EQ(shipped->GetStreamingAssetInfo(1, HD)->FileName, "hd.png");
  EXPECT_EQ(shipped->GetStreamingAssetInfo(1, SD)->FileName, "other.png");
  // The listed HD file counts for an SD request too, because its file name matches exactly.
  EXPECT_TRUE(shipped->HasAsset({1, "hd.png"}, SD));
  // The id is listed but the file name is not, so the shipped file is another version and does not
  // count.
  EXPECT_FALSE(shipped->HasAsset({1, "newer.png"}, HD));
  EXPECT_TRUE(shipped->HasAsset({2, "newer.png"}, HD)) << "the verifier accepts the other quality";
}

TEST_F(FileLoadersThreadsTest, LoadsShippedFilesFromThePackageUnlessInstalled) {
  const auto shipped = Ship("[]");
  Write(Package / "bundles_included/gem.png", Png(1));
  // Package files have lower-case names while the requests below use capitals. The lookup lowers
  // the case, but the template is still chosen by the name as requested.
  Write(Package / "bundles_included/set__b.bundle", Zip(TwoTemplates));
  Write(Package / "bundles_included/set__a.bundle", Zip(TwoTemplates));
  EXPECT_EQ(LoadShipped(*shipped, "gem.png")->Get<Sprite>()->Size().X, 1);
  const auto first = LoadShipped(*shipped, "set__B.bundle");
  // `first` stays in scope, so its bundle is still held while the second one loads.
  EXPECT_EQ(first->Get<SceneObject>()->Name(), "B");
  EXPECT_EQ(LoadShipped(*shipped, "set__A.bundle")->Get<SceneObject>()->Name(), "A") << "while the first is open";

  Write(Folder / "assets_installed/gem.png", Png(2));
  // The copy in the installed folder is 2 wide and wins over the packaged one, which is 1 wide.
  EXPECT_EQ(LoadShipped(*shipped, "gem.png")->Get<Sprite>()->Size().X, 2);
  // "unknown.type" has no loader, and this too must complete the handle instead of leaving it
  // pending.
  for (const char* name : {"missing.png", "missing.bundle", "unknown.type"}) {
    EXPECT_EQ(LoadShipped(*shipped, name), EmptyResource::Instance()) << name;
  }

  const Request download = NewRequest("missing.png", true);
  shipped->Load(download);
  EXPECT_TRUE(download->Loaded());
  // A request that only wants a download has no resource to build, so it ends as loaded while its
  // handle stays incomplete.
  EXPECT_FALSE(download->Handle->IsCompleted());
}

}  // namespace
}  // namespace Halvik
