/*
 * Runs the asset views through the loading pipeline: images, loaders that put a bundle's template
 * on a screen, atlas getters and the preloader. The constructor provides small files of each kind,
 * and the pictures and sprites differ in width, so WidthOf tells which one is shown. A view gets a
 * handle from Loader, waits for frames, shows the asset and holds its count until another request,
 * a clear or its destruction. That is why several tests end by checking counts or asking whether
 * all assets are released.
 */
#include "engine/bundle/DataAsset.h"
#include "framework/assets/preload/InitialAssetsPreloader.h"
#include "framework/assets/views/ResourceLoader.h"
#include "framework/assets/views/SpriteAtlases.h"
#include "framework/core/util/Packer.h"
#include "tests/framework/assets/AssetPipelineFixture.h"

namespace Halvik {
namespace {

struct SampleOffer {
  std::uint64_t FileId = 0;
  std::string Title;
};
struct SampleOfferView : Component {
  std::string Title;
};
// The base class asks for the id of the file to load and hands the finished view to SetupBundle,
// which is called again when the same file is requested with another offer.
struct SampleOfferLoader : BundleLoader<SampleOffer, SampleOfferView> {
  std::uint64_t GetFileId(const SampleOffer& offer) const override { return offer.FileId; }
  void SetupBundle(const std::shared_ptr<SampleOffer>& offer, SampleOfferView& view) override {
    view.Title = offer->Title;
  }
};
struct SamplePrices : DataAsset {
  int Price = 0;
};
struct SamplePricesLoader : ScriptableLoader<SampleOffer, SamplePrices> {
  std::uint64_t GetFileId(const SampleOffer& offer) const override { return offer.FileId; }
  // Keeps the price in the loader, so that a test can see that the binding took place.
  void SetupBundle(const std::shared_ptr<SampleOffer>&, SamplePrices& prices) override { Price = prices.Price; }
  int Price = 0;
};
TYPE(SampleOfferView, Component) {}
TYPE(SampleOfferLoader, ObjectLoader) {}
TYPE(SamplePrices, DataAsset) {
  // Ties the XML attribute to the member, so price="40" in the Prices bundle gives a Price of 40.
  Field("price", &SamplePrices::Price);
}

struct AssetViewsThreads : AssetPipelineTest {
  // The pictures are as wide as their ids.
  enum File : std::uint64_t {
    Small = 3,
    Large = 5,
    Damaged = 6,
    Card = 10,
    Banner,
    Plain,
    Prices,
    Atlas,
    Sheet,
    // Has the value 16 and is not provided, so a request for it has to fail.
    Unknown
  };

  AssetViewsThreads() {
    Provide(Small, "png", PngOfWidth(Small));
    Provide(Large, "png", PngOfWidth(Large));
    Provide(Damaged, "png", "not a picture");
    const Packer::Entry sprites{"pictures/own.json", AtlasJson};
    const Packer::Entry page{"pictures/own-0.png", PngOfWidth(20)};
    // The sprite names refer to the atlas in the same zip. The second object is inactive, which
    // tests that a child can be picked by name even when it is hidden.
    Provide(Card, "bundle", Zip({sprites, page, {"Card.xml", R"(
      <template name="Card"><SampleOfferView/>
        <object name="front"><Image sprite="gem"/></object>
        <object name="back" active="false"><Image sprite="coin"/></object>
      </template>)"}}));
    Provide(Banner, "bundle", Zip({{"Banner.xml", R"(<template name="Banner"><SampleOfferView/></template>)"}}));
    Provide(Plain, "bundle", Zip({{"Plain.xml", R"(<template name="Plain"/>)"}}));
    Provide(Prices, "bundle", Zip({{"Prices.xml", R"(<SamplePrices price="40"/>)"}}));
    // An atlas without a template, so an image has to take a sprite from it directly.
    Provide(Atlas, "bundle", Zip({sprites, page}));
    Provide(Sheet, "bundle", Zip({{"a.png", PngOfWidth(1)}, {"b.png", PngOfWidth(2)}}));
    StartPipeline("");
  }

  static std::string Zip(const std::vector<Packer::Entry>& entries) { return Packer::CreateZip(entries); }
  static int WidthOf(const Image& image) {
    // A width of 0 stands for no picture.
    return image.CurrentSprite() ? static_cast<int>(image.CurrentSprite()->Size().X) : 0;
  }
  int Show(AssetImage& image, std::uint64_t id, std::string childName = {}) {
    // Shared rather than a plain local, because the callback could still run after a failed wait
    // has left this function.
    const auto isDone = std::make_shared<bool>(false);
    image.LoadAssetAsync(id, [isDone](const auto&) { *isDone = true; }, std::move(childName));
    EXPECT_TRUE(FramesUntil([&] { return *isDone; }));
    return WidthOf(image);
  }
  AssetImage& NewImage(const std::string& attributes = {}) {
    // The switch is at 1 while the view loads and at 0 otherwise, which StateOf reads. The
    // attributes end up inside the AssetImage tag.
    return *Build(R"(<MultiSwitchSceneObjectActive id="wait"/><AssetImage _loading="#wait" )" + attributes + "/>")
                .GetComponent<AssetImage>();
  }
  static int StateOf(const Component& view) { return view.Host().GetComponent<MultiSwitch>()->State(); }
  SampleOfferLoader& NewOfferLoader() {
    return *Build(R"(<MultiSwitchSceneObjectActive id="wait"/><SampleOfferLoader _isLoadingSwitch="#wait"/>)")
                .GetComponent<SampleOfferLoader>();
  }
  static std::shared_ptr<SampleOffer> Offer(std::uint64_t fileId, std::string title = {}) {
    return std::make_shared<SampleOffer>(SampleOffer{fileId, std::move(title)});
  }
  bool WaitForLog(std::string_view text) {
    std::string log;
    // The pieces are joined before the search, so the text is found in whichever frame it was
    // logged.
    return FramesUntil([&] { return (log += Logged()).find(text) != std::string::npos; });
  }

  // Both sprites lie side by side on a page 20 wide: gem covers x 0 to 7 and coin 8 to 16.
  static constexpr char AtlasJson[] = R"({"pages": ["own-0.png"], "sprites": {
      "gem": {"page": 0, "x": 0, "y": 0, "w": 8, "h": 1}, "coin": {"page": 0, "x": 8, "y": 0, "w": 9, "h": 1}}})";
};

TEST_F(AssetViewsThreads, ImageShowsEachKindOfFileAndNothingAfterAFailure) {
  // Without a child name the Card bundle gives gem, 8 wide, and the bare atlas gives coin, 9 wide.
  // A name that is not found gives 0, and so does a file that is damaged, unknown or without a
  // picture.
  const struct {
    std::uint64_t Id;
    std::string Child;
    int Width;
  } cases[] = {{Large, "", 5},  {Card, "", 8},    {Card, "back", 9}, {Card, "side", 0}, {Atlas, "", 9}, {Sheet, "b", 2},
               {Sheet, "c", 0}, {Damaged, "", 0}, {Unknown, "", 0},  {Prices, "", 0},   {0, "", 0}};
  AssetImage& image = NewImage();
  for (const auto& [id, child, width] : cases) {
    // Starts each case from a visible picture; without it, a width of 0 could not prove that a
    // failure clears the image.
    ASSERT_EQ(Show(image, Small), 3);
    EXPECT_EQ(Show(image, id, child), width) << id << " " << child;
    EXPECT_EQ(StateOf(image), 0);
  }
}

TEST_F(AssetViewsThreads, AReusedImageNeverShowsAnEarlierFile) {
  AssetImage& image = NewImage();
  ASSERT_EQ(Show(image, Small), 3);
  // The test's own handle keeps this file loading after the image has moved on, so its arrival can
  // be awaited below.
  ScopedAssetHandle superseded = Loader->LoadAssetAsync(Large);
  std::string calls;
  image.LoadAssetAsync(Large, [&](const auto&) { calls += "superseded "; });
  // The old picture goes as soon as another file is asked for, not when that one arrives.
  EXPECT_EQ(WidthOf(image), 0);
  EXPECT_EQ(StateOf(image), 1);

  image.LoadAssetAsync(Card, [&](const auto&) { calls += "first "; });
  // A repeated request for the file already on its way does not register this callback. Once the
  // file is shown, the same request calls back at once, which gives "first again".
  image.LoadAssetAsync(Card, [&](const auto&) { calls += "while loading "; });
  ASSERT_TRUE(FramesUntil([&] { return !calls.empty(); }));
  ASSERT_EQ(LoadedWidth(superseded), 5);
  image.LoadAssetAsync(Card, [&](const auto&) { calls += "again"; });
  EXPECT_EQ(calls, "first again");
  EXPECT_EQ(WidthOf(image), 8);
  // Only the test's handle is left, so the image has given back its count on the superseded file.
  EXPECT_EQ(superseded->ReferenceCount(), 1);
}

TEST_F(AssetViewsThreads, OnlyAFreshlyLoadedPictureFadesIn) {
  AssetImage& image = NewImage(R"(_fadeIn="true" _fadeInDurationSec="1" _defaultAlpha="0.8")");
  image.LoadAssetAsync(Small);
  // Multiplies with the default alpha: 0.8 * 0.5 = 0.4 is where the fade ends. About half a second
  // gives 0.2, and the frames after that go past the end, where the value has to stop at 0.4.
  image.SetAlpha(0.5f);
  ASSERT_TRUE(FramesUntil([&] { return WidthOf(image) != 0; }));
  EXPECT_LT(image.ShownAlpha(), 0.05f);
  for (int frame = 0; frame < 30; ++frame) Frame();
  EXPECT_NEAR(image.ShownAlpha(), 0.2f, 0.02f);
  for (int frame = 0; frame < 31; ++frame) Frame();
  EXPECT_FLOAT_EQ(image.ShownAlpha(), 0.4f);

  AssetImage& second = NewImage(R"(_fadeIn="true")");
  // The first image still holds the file, so this one gets its picture within the call and skips
  // the fade.
  second.LoadAssetAsync(Small);
  EXPECT_EQ(WidthOf(second), 3);
  EXPECT_EQ(second.ShownAlpha(), 1);
}

TEST_F(AssetViewsThreads, ASpriteSetFromOutsideCancelsTheRequest) {
  AssetImage& image = NewImage(R"(_fadeIn="true")");
  ScopedAssetHandle handle = Loader->LoadAssetAsync(Small);
  image.LoadAssetAsync(handle.Share());
  // Handing over the same file again must not pile up counts: one is the test's and one the
  // image's.
  image.LoadAssetAsync(handle.Share());
  EXPECT_EQ(handle->ReferenceCount(), 2);
  // Gives back the image's count and ends its wait, so the file that arrives later cannot replace
  // this sprite, and neither the fade nor the loading switch is left halfway.
  image.SetSprite(SpriteOfSize(40, 1));
  ASSERT_EQ(LoadedWidth(handle), 3);
  EXPECT_EQ(handle->ReferenceCount(), 1);
  EXPECT_EQ(WidthOf(image), 40);
  EXPECT_EQ(image.ShownAlpha(), 1);
  EXPECT_EQ(StateOf(image), 0);
}

TEST_F(AssetViewsThreads, AFailingCallbackLeavesThePictureShown) {
  AssetImage& image = NewImage();
  // The exception is caught and logged, and the picture stays.
  image.LoadAssetAsync(Small, [](const auto&) { throw std::runtime_error("broken view"); });
  EXPECT_TRUE(WaitForLog("exception executing on sprite loaded action"));
  EXPECT_EQ(WidthOf(image), 3);
}

TEST_F(AssetViewsThreads, ADestroyedScreenHoldsNoFiles) {
  // The four objects get their files in different ways: from a stored id, from a handle passed in,
  // while inactive, and as a bundle.
  SceneObject& screen = Build(R"(
      <object name="stored"><AssetImage/><AssetImageLoaderHalvik _id="3"/></object>
      <object name="given"><AssetImage/><AssetImageLoaderHalvik/></object>
      <object name="hidden" active="false"><AssetImage/></object>
      <object name="offer"><SampleOfferLoader/></object>)");
  auto& offer = *screen.GetComponentInChildren<SampleOfferLoader>();
  offer.LoadBundleAsync(Offer(Card));
  ASSERT_TRUE(FramesUntil(
      [&] { return offer.ItemInstance() && WidthOf(*screen.Find("stored")->GetComponent<AssetImage>()) == 3; }));
  // These two requests are made right before the destruction, so the screen also goes while loads
  // may be under way.
  screen.Find("given")->GetComponent<AssetImageLoaderHalvik>()->Setup(Loader->LoadAssetAsync(Large));
  screen.Find("hidden")->GetComponent<AssetImage>()->LoadAssetAsync(Atlas);

  screen.Destroy();
  Frame();
  // The views must have given up their handles by now, while the loader may need further frames
  // until it reports everything as released.
  for (const auto& handle : Loader->GetAllHandles()) EXPECT_TRUE(handle->IsReleased()) << handle->Id();
  EXPECT_TRUE(FramesUntil([&] { return Loader->AllAssetsAreReleased(); }));
}

TEST_F(AssetViewsThreads, BundleLoaderRebindsTheSameFileAndReplacesAnother) {
  SampleOfferLoader& loader = NewOfferLoader();
  // Replaced before any frame has passed, so this title must not reach a view.
  loader.LoadBundleAsync(Offer(Banner, "superseded"));
  loader.LoadBundleAsync(Offer(Card, "first"));
  EXPECT_EQ(StateOf(loader), 1);
  ASSERT_TRUE(FramesUntil([&] { return static_cast<bool>(loader.ItemInstance()); }));
  const Ref<SampleOfferView> card = loader.ItemInstance();
  EXPECT_EQ(card->Title, "first");
  EXPECT_TRUE(card->IsRunning());
  EXPECT_EQ(card->Host().Parent(), &loader.Host());
  EXPECT_EQ(StateOf(loader), 0);

  std::string before;
  // For the same file the view is kept and bound again within the call. The callback runs before
  // SetupBundle, so it still sees the old title.
  loader.LoadBundleAsync(Offer(Card, "second"), [&](SampleOfferView& view) { before = view.Title; });
  EXPECT_EQ(before + " " + card->Title, "first second");

  loader.LoadBundleAsync(Offer(Banner, "third"));
  // The old view stops at once but is destroyed later, so the wait below asks for both the new
  // view and the end of the old one.
  EXPECT_FALSE(card->IsRunning());
  ASSERT_TRUE(FramesUntil([&] { return loader.ItemInstance() && !card; }));
  EXPECT_EQ(loader.ItemInstance()->Title, "third");
  loader.Clear();
  Frame();
  EXPECT_TRUE(loader.Host().Children().empty());
  EXPECT_TRUE(Loader->AllAssetsAreReleased());
}

TEST_F(AssetViewsThreads, BundleLoaderReportsAnUnsuitableFile) {
  // The cases fail for different reasons: no id, a picture where a template is needed, and a
  // template without the wanted component.
  const std::pair<std::uint64_t, std::string_view> cases[] = {
      {0, "SampleOfferLoader will not load bundle with id: 0"},
      {Small, "Could not parse asset sent to SampleOfferLoader, FileID: 3, FileName: file3_"},
      {Plain, "Could not initialize downloaded bundle, desired asset was not found SampleOfferView"}};
  SampleOfferLoader& loader = NewOfferLoader();
  for (const auto& [id, warning] : cases) {
    loader.LoadBundleAsync(Offer(id));
    EXPECT_TRUE(WaitForLog(warning)) << warning;
    // Whatever was made from an unsuitable file must not stay below the loader.
    EXPECT_TRUE(loader.Host().Children().empty());
  }
  EXPECT_TRUE(Loader->AllAssetsAreReleased());
}

TEST_F(AssetViewsThreads, ScriptableLoaderBindsTheDataAsset) {
  auto& loader = SceneObject::Create("prices").AddComponent<SamplePricesLoader>();
  loader.LoadBundleAsync(Offer(Prices));
  EXPECT_TRUE(FramesUntil([&] { return loader.Price == 40; }));
}

TEST_F(AssetViewsThreads, ResourceLoaderRoutesByKindAndIgnoresSupersededFiles) {
  SampleOfferLoader& bundles = NewOfferLoader();
  SceneObject& picture = Build("<AssetImage/><AssetImageLoaderHalvik/>");
  const auto& image = *picture.GetComponent<AssetImage>();
  ResourceLoader<SampleOffer, SampleOfferView> loader(&bundles, picture.GetComponent<AssetImageLoaderHalvik>(),
                                                      &bundles, nullptr);
  loader.LoadResourceAsync(Card, {}, Offer(Card, "card"));
  ASSERT_TRUE(FramesUntil([&] { return static_cast<bool>(bundles.ItemInstance()); }));
  // The picture is switched off while a bundle is shown.
  EXPECT_FALSE(image.IsEnabled());

  // Loaded beforehand, so that Small is ready while the superseded Large is still on its way.
  ASSERT_EQ(LoadedWidth(Small), 3);
  ScopedAssetHandle slow = Loader->LoadAssetAsync(Large);
  loader.LoadResourceAsync(Large);
  EXPECT_FALSE(bundles.ItemInstance());
  loader.LoadResourceAsync(Small);
  // Large has arrived by now, so only its being superseded keeps it off the image.
  ASSERT_EQ(LoadedWidth(slow), 5);
  ASSERT_TRUE(FramesUntil([&] { return WidthOf(image) != 0; }));
  EXPECT_EQ(WidthOf(image), 3);
  EXPECT_TRUE(image.IsEnabled());

  // Gives back the test's own count, without which the last check could not succeed.
  slow.Reset();
  loader.LoadResourceAsync(0);
  EXPECT_TRUE(WaitForLog("ResourceLoader not loading, file id is zero"));
  EXPECT_EQ(WidthOf(image), 0);
  EXPECT_TRUE(Loader->AllAssetsAreReleased());
}

TEST_F(AssetViewsThreads, AtlasGettersRefreshTheirSpritesWhenEnabled) {
  Write(Folder / "package/pictures/own.json", AtlasJson);
  Write(Folder / "package/pictures/own-0.png", PngOfWidth(20));
  Configure(R"({"RuntimeAtlases": ["own"]})");
  SceneObject& view = Build(R"(
      <object name="single"><Image/><AtlasSpriteGetter _spriteName="gem"/></object>
      <object name="switched"><Image id="image"/><MultiSwitchSprite _image="#image" _defaultValueOnAwake="1"/>
        <MultiSwitchSpriteAtlasSpriteGetter _spriteNames='["gem", "coin"]'/></object>)");
  const auto widths = [&] {
    const auto images = view.GetComponentsInChildren<Image>();
    return std::pair(WidthOf(*images[0]), WidthOf(*images[1]));
  };
  // No SpriteAtlases exists yet, so the getters find nothing to show.
  EXPECT_EQ(widths(), std::pair(0, 0));
  // The getters ask again when they are enabled, so the view goes off and on around the arrival of
  // the atlases. The switch starts at 1, which picks coin, 9 wide.
  view.SetActive(false);
  SceneObject::Create("atlases").AddComponent<SpriteAtlases>();
  view.SetActive(true);
  EXPECT_EQ(widths(), std::pair(8, 9));
}

struct SamplePreloader : InitialAssetsPreloader, IEventListener<AssetToPreload> {
  SamplePreloader(ServiceLocator& core, std::shared_ptr<IFileIdToAssetConverter> converter)
      : InitialAssetsPreloader(std::move(converter), core.EventsHub, *core.CoroutineRunner(), core.Logger) {
    // From here on the preloader's own announcements come back to OnEvent, which records each id,
    // duplicates included.
    core.EventsHub->Subscribe<AssetToPreload>(this);
  }
  void Add(std::uint64_t id, bool isBlocking) {
    // An id that cannot be converted becomes an empty AssetInfo with ID 0, and its entry stays in
    // the list.
    List.push_back(std::make_shared<AssetToPreload>(Converter->Convert(id, false).value_or(AssetInfo()), isBlocking));
  }
  AssetList GetAssetsToPreload() const override { return List; }
  void OnEvent(AssetToPreload& entry) override { Announced.insert(entry.AssetInfo.ID); }

  // Begins with a null entry, which the preloader has to pass over.
  AssetList List{nullptr};
  std::multiset<std::uint64_t> Announced;
};

TEST_F(AssetViewsThreads, PreloadEndsWithTheBlockingFilesEvenIfSomeFail) {
  ASSERT_EQ(LoadedWidth(Small), 3);
  SamplePreloader preloader(*Core, Converter);
  for (const std::uint64_t id : {Small, Atlas, Atlas, Damaged, Unknown}) preloader.Add(id, true);
  // Not blocking, so the callbacks need not wait for it. That is why the wait below also asks for
  // all six announcements.
  preloader.Add(Large, false);
  EXPECT_FALSE(preloader.AreAllAssetsPreloaded());

  std::string calls;
  preloader.PreloadAssets([&] { calls += "first"; });
  preloader.PreloadAssets([&] { calls += "second "; });
  EXPECT_FALSE(preloader.AreAllAssetsPreloaded());
  // The callback of the later call comes first in the expected text.
  ASSERT_TRUE(FramesUntil([&] { return calls == "second first" && preloader.Announced.size() == 6; }));
  // Six entries were added and six are announced: the unknown file as 0, Damaged in spite of its
  // failure, and Atlas twice.
  EXPECT_EQ(preloader.Announced, (std::multiset<std::uint64_t>{0, Small, Large, Damaged, Atlas, Atlas}));
  // Each of the two Atlas entries holds a count, and this request adds the third.
  EXPECT_EQ(Loader->LoadAssetAsync(Atlas)->ReferenceCount(), 3);
}

}  // namespace
}  // namespace Halvik
