/*
 * Checks bundles, ZIP archives of templates, pictures, atlases, animations and data assets, from
 * opening to the release of their content. The first tests use `Bundle` directly: name lookup,
 * lifetime after an unload and rejection of bad archives. The later ones go through
 * `AssetBundleWrapper` and the unload helper, which put off closing while a load runs and make a
 * new opening wait. Content is built in memory, and sprite widths tell which atlas a sprite came
 * from.
 */
#include "engine/animation/Animator.h"
#include "engine/app/UnusedAssets.h"
#include "engine/base/Format.h"
#include "engine/bundle/Bundle.h"
#include "engine/bundle/DataAsset.h"
#include "engine/draw/SpriteAtlas.h"
#include "engine/ui/graphic/Image.h"
#include "framework/assets/bundles/AssetBundleWrapper.h"
#include "tests/framework/assets/files/AssetFilesTest.h"

namespace Halvik {
namespace {

// A data asset with a sprite, a template and a number, so that one XML element tests each kind of
// reference.
struct SampleSkin : DataAsset {
  std::shared_ptr<Sprite> Face;
  Ref<SceneObject> Model;
  int Bounces = 0;
};
// The quoted names are the XML attributes: face="coin" makes the loader look up a sprite,
// model="Die" a template.
TYPE(SampleSkin, DataAsset) {
  Field("face", &SampleSkin::Face);
  Field("model", &SampleSkin::Model);
  Field("bounces", &SampleSkin::Bounces);
}

// Holds a template by reference without adding it to the scene tree, unlike a `use` element.
struct SampleSpawner : Component {
  Ref<SceneObject> Prototype;
};
TYPE(SampleSpawner, Component) {
  Field("prototype", &SampleSpawner::Prototype);
}

class BundleTest : public AssetFilesTest {
 protected:
  static std::shared_ptr<Bundle> Open(const Entries& entries) { return Bundle::Open("sample", Zip(entries)); }
  static std::shared_ptr<SceneObject> Prototype(Bundle& bundle, std::string_view name) {
    return std::dynamic_pointer_cast<SceneObject>(bundle.LoadAsset(name));
  }
  static float SpriteWidth(const SceneObject& object) {
    return object.GetComponent<Image>()->CurrentSprite()->Size().X;
  }
  // Loads the assets as well as opening the bundle, because faults inside templates and pictures
  // may show up only then. "no error" matches none of the expected reasons, so a missing exception
  // fails the test.
  static std::string ErrorOf(const std::string& archive) {
    try {
      Bundle::Open("sample", archive)->LoadAllAssets();
      return "no error";
    } catch (const std::runtime_error& error) {
      return error.what();
    }
  }

  // Two sprites: "gem" is 2 wide and "coin" 3.
  const Packer::Entry Atlas{"pictures/own.json", R"({"pages": ["own-0.png"], "sprites": {
      "gem": {"page": 0, "x": 0, "y": 0, "w": 2, "h": 1}, "coin": {"page": 0, "x": 2, "y": 0, "w": 3, "h": 1}}})"};
  const Packer::Entry Page{"pictures/own-0.png", Png(5)};
};

TEST_F(BundleTest, LooksUpNamesInTheBundleFirstWithoutAffectingBuiltInTemplates) {
  // The built-in "gem" is 8 wide and "star" 9, while the bundle's own "gem" is 2 wide.
  Write(Package / "pictures/icons-0.png", Png(9));
  Write(Package / "pictures/icons.json", R"({"pages": ["icons-0.png"], "sprites": {
      "gem": {"page": 0, "x": 0, "y": 0, "w": 8, "h": 1}, "star": {"page": 0, "x": 0, "y": 0, "w": 9, "h": 1}}})");
  Write(Package / "templates/Gem.xml", R"(<template name="Gem"><Image sprite="gem"/></template>)");
  Write(Package / "templates/Row.xml", R"(<template name="Row" tag="built in"/>)");
  const auto bundle = Open({Atlas, Page, {"templates/Row.xml", R"(<template name="Row" tag="own"/>)"}, {"Card.xml", R"(
      <template name="Card">
        <SampleSpawner prototype="Gem"/>
        <use template="Gem"/>
        <use template="Row"/>
        <object name="star"><Image sprite="star"/></object>
      </template>)"}});

  const auto card = Prototype(*bundle, "Card");
  // The built-in template "Gem" is used inside the bundle, so its sprite name resolves to the
  // bundle's atlas, giving 2. "star" is absent there and comes from the package, giving 9.
  EXPECT_EQ(SpriteWidth(*card->Find("Gem")), 2);
  EXPECT_EQ(SpriteWidth(*card->Find("star")), 9);
  EXPECT_EQ(card->Find("Row")->Tag(), "own");
  // A reference to a built-in template gets the template as the package built it, so its sprite is
  // still 8 wide.
  EXPECT_EQ(SpriteWidth(*card->GetComponent<SampleSpawner>()->Prototype), 8);
  EXPECT_EQ(Templates::Get("Row").Tag(), "built in");
  EXPECT_EQ(bundle->LoadAllAssets().size(), 1u) << "the atlas and the helper template are not assets";
}

TEST_F(BundleTest, ACloneKeepsItsBundleAliveAndTheLastOneFreesIt) {
  auto bundle = Open({Atlas,
                      Page,
                      {"templates/Row.xml", R"(<template name="Row"/>)"},
                      {"animations/flip.json", R"({"start": "a", "states": {"a": {"clip": "a"}}, "clips": {"a": {
                          "tracks": [{"field": "Image.sprite", "keys": [[0, "gem"], [0.1, "coin"]]}]}}})"},
                      {"Card.xml", R"(<template name="Card">
                          <Image sprite="gem"/><Animator controller="flip"/><SampleSpawner prototype="Row"/>
                        </template>)"}});
  SceneObject& first = Prototype(*bundle, "Card")->CloneInactive();
  // After this the clones have to keep the content alive. The second clone is made from the first,
  // which is then destroyed, so that ownership must pass from clone to clone.
  bundle->Unload(false);
  SceneObject& card = first.CloneInactive();
  first.Destroy();
  Frame();
  UnloadUnusedAssets();
  Frame();

  card.SetActive(true);
  // 20 frames last a third of a second, well past the key at 0.1, so the sprite must have changed
  // from "gem" (2) to "coin" (3).
  for (int frame = 0; frame < 20; ++frame) Frame();
  EXPECT_EQ(SpriteWidth(card), 3);
  const Ref<SceneObject> row = card.GetComponent<SampleSpawner>()->Prototype;
  ASSERT_TRUE(row);

  // A weak pointer, because a shared one would itself keep the texture alive and spoil the last
  // check.
  const std::weak_ptr<const Texture> page = card.GetComponent<Image>()->CurrentSprite()->Page();
  card.Destroy();
  Frame();
  Frame();
  // `Ref` turns false once its object is destroyed, so the template must go together with the last
  // clone.
  EXPECT_FALSE(row);
  EXPECT_TRUE(page.expired());
}

TEST_F(BundleTest, ADataAssetOutlivesItsBundle) {
  const auto bundle = Open({Atlas,
                            Page,
                            {"templates/Die.xml", R"(<template name="Die"/>)"},
                            {"Red.xml", R"(<SampleSkin face="coin" model="Die" bounces="3"/>)"}});
  const auto skin = std::dynamic_pointer_cast<SampleSkin>(bundle->LoadAsset("Red"));
  bundle->Unload(false);
  Frame();
  ASSERT_TRUE(skin);
  EXPECT_EQ(skin->Name(), "Red");
  EXPECT_EQ(skin->Face->Size().X, 3);
  EXPECT_EQ(skin->Model->Name(), "Die");
  EXPECT_EQ(skin->Bounces, 3);
  // What was loaded earlier stays usable, but a closed bundle hands out nothing new, not even the
  // same asset.
  EXPECT_EQ(bundle->LoadAsset("Red"), nullptr);
}

TEST_F(BundleTest, AnAtlasAloneIsTheAsset) {
  // Without templates beside it the atlas is the content; next to a template it only serves
  // lookups.
  const auto atlas = std::dynamic_pointer_cast<SpriteAtlas>(Open({Atlas, Page})->LoadAllAssets().at(0));
  ASSERT_TRUE(atlas);
  EXPECT_TRUE(atlas->Find("coin"));
}

TEST_F(BundleTest, RejectsDamagedAndOversizedContent) {
  // Stored without compression, the text stands unchanged in the archive, so one flipped bit harms
  // the content and not the ZIP structure. The checksum has to catch it.
  std::string flipped = Packer::CreateZip("a.txt", "some content", CompressionLevel::NoCompression);
  flipped[flipped.find("content")] ^= 1;
  // The central directory declares an unpacked size of 1, or of 1 GB.
  const auto declaring = [](std::string_view size) {
    std::string archive = Packer::CreateZip("a.txt", std::string(100'000, 'a'));
    // The unpacked size lies 24 bytes into a central directory header, in little-endian order: 00
    // 00 00 40 is 0x40000000, or 1,073,741,824. The real content is 100,000 bytes, so both
    // declared sizes are false.
    return archive.replace(archive.find("PK\1\2") + 24, 4, size);
  };
  Entries many;
  for (int index = 0; index < 513; ++index) many.emplace_back(std::to_string(index), "");
  Entries doubling;
  // Each template uses the next one twice, so the copies double at every step: T0 would hold
  // 524,288 copies of T19. Tiny files can thus grow huge, and the limit must stop this during
  // expansion.
  for (int index = 0; index < 20; ++index) {
    doubling.emplace_back(
        Format("T{0}.xml", index),
        Format(R"(<template name="T{0}"><use template="T{1}"/><use template="T{1}"/></template>)", index, index + 1));
  }

  // Each archive has one main fault and must be refused with its own reason. With a page 4 wide,
  // "coin" spans x from 2 to 5 and sticks out. The bad tag "Imag" stands on the second line of its
  // file, hence the ":2:" in the message.
  const std::pair<std::string, const char*> cases[] = {
      {"", "not a ZIP archive"},
      {Zip({Page}).substr(0, 60), "not a ZIP archive"},
      {flipped, "a.txt is damaged"},
      {declaring({"\1\0\0\0", 4}), "a.txt is damaged"},
      {declaring({"\0\0\0\x40", 4}), "the entries are too large"},
      {Zip(many), "too many entries"},
      {Zip({{"../a.png", ""}}), "invalid name"},
      {Zip({{"/a.png", ""}}), "invalid name"},
      {Zip({{"a\\b.png", ""}}), "invalid name"},
      {Zip({{"a.png", Png(4097)}}), "the picture is too large"},
      {Zip({{"a.png", Png(8).substr(0, 40)}}), "damaged picture"},
      {Zip({Atlas}), "an atlas page is missing"},
      {Zip({Atlas, {Page.first, Png(4)}}), "sprite \"coin\" is outside its page"},
      {Zip(doubling), "the templates are too large"},
      {Zip({{"A.xml", R"(<template name="A"><use template="A"/></template>)"}}), "contains itself"},
      {Zip({{"A.xml", "<template name=\"A\">\n<Imag/></template>"}}), "sample/A.xml:2: there is no component"},
      {Zip({{"A.xml", "<Image/>"}}), "there is no data asset class \"Image\""},
      {Zip({{"A.xml", "<temp"}}), "sample/A.xml:1: "},
  };
  for (const auto& [archive, reason] : cases) {
    const std::string error = ErrorOf(archive);
    EXPECT_NE(error.find(reason), error.npos) << "expected: " << reason << "\nactual: " << error;
  }
}

TEST_F(BundleTest, TheTemplateCheckCoversPackedBundles) {
  // The clip moves an object "lid" that the template lacks. The error is reported at the element
  // that uses the controller, with the path inside the bundle.
  Write(Package / "assets/card.bundle",
        Zip({{"templates/Row.xml", R"(<template name="Row"><Animator controller="flip"/></template>)"},
             {"animations/flip.json", R"({"start": "a", "states": {"a": {"clip": "a"}}, "clips": {"a": {
                 "tracks": [{"object": "lid", "field": "scale", "keys": [[1, 1]]}]}}})"}}));
  const std::vector<std::string> errors = Templates::Check();
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_TRUE(errors[0].starts_with("card.bundle/templates/Row.xml:1: controller: clip \"a\"")) << errors[0];
}

class BundleWrapperTest : public BundleTest {
 protected:
  // Returns the number of frames that the wait takes.
  int FramesToWait(const std::string& name, double secondsPerFrame = 0) {
    const SequenceHandle wait = Runner.Run(Helper.WaitForBundleToUnload(name));
    // The cap of 100 frames keeps a wait that never ends from hanging the test. A wait that
    // finishes at once gives 0.
    int frames = 0;
    for (; wait.IsRunning() && frames < 100; ++frames) Frame(secondsPerFrame);
    return frames;
  }

  std::shared_ptr<Bundle> Opened = Open({{"Card.xml", R"(<template name="Card"/>)"}, {"logo.png", Png(1)}});
  // The test keeps its own pointer to the same bundle to see when the wrapper really closes it.
  AssetBundleWrapper Wrapper{&Helper, {7, "card.bundle"}, Opened};
};

TEST_F(BundleWrapperTest, AnUnloadWaitsForTheRunningLoad) {
  const auto card = Wrapper.LoadAssetAsync("Card");
  // The load is still running, so the unload is put off and the bundle stays valid and marked as
  // loaded.
  Wrapper.Unload(true);
  Wrapper.Unload(false);  // replaces the first
  EXPECT_TRUE(Wrapper.IsValid());
  EXPECT_TRUE(Helper.IsLoaded("card.bundle"));

  bool wasOpenOnArrival = true;
  // Records the state at the moment of delivery: the bundle must be closed before the result
  // reaches its callbacks.
  card.Then([&](auto&) { wasOpenOnArrival = Opened->IsOpen(); });
  Frame();
  EXPECT_FALSE(wasOpenOnArrival);
  EXPECT_FALSE(Helper.IsLoaded("card.bundle"));
  // The second call asked to keep loaded objects, so the template still has its components.
  EXPECT_FALSE(std::dynamic_pointer_cast<SceneObject>(card.Get())->Components().empty());
  EXPECT_TRUE(Wrapper.LoadAssetAsync("Card").IsRejected());
}

TEST_F(BundleWrapperTest, LoadingAllKeepsThePositionsOfOtherKinds) {
  const auto sprites = Wrapper.LoadAllAssetsAsync<Sprite>();
  Frame();
  ASSERT_EQ(sprites.Get().size(), 3u);
  // Of the three loaded objects only the middle one is a sprite. The others become null instead of
  // being dropped, so indexes still fit the full list.
  EXPECT_TRUE(!sprites.Get()[0] && sprites.Get()[1] && !sprites.Get()[2]);
}

TEST_F(BundleWrapperTest, ANewOpeningWaitsTwoFramesAfterAnUnloadOrTimesOut) {
  EXPECT_EQ(FramesToWait("other"), 0);
  // The wait is two frames counted from the unload, so frames that have already passed are
  // subtracted: after one frame, one remains.
  for (const int framesPassed : {0, 1, 2}) {
    Helper.UnloadBundle("other", nullptr, false);
    for (int frame = 0; frame < framesPassed; ++frame) Frame();
    EXPECT_EQ(FramesToWait("other"), 2 - framesPassed);
  }
  // A bundle marked as loaded and never unloaded would block for good. With one second per frame
  // the wait gives up after 4 frames and logs it once.
  Helper.MarkLoaded("other");
  EXPECT_EQ(FramesToWait("other", 1), 4);
  EXPECT_EQ(CountOf("bundle is still loading, but waiting time passed", Logged()), 1);
}

}  // namespace
}  // namespace Halvik
