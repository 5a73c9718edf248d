/*
 * Checks how a help message is cut into texts and pictures, and how those pictures are fetched,
 * shared, stored and replaced. The picture tests log in, look up the file name a picture is
 * published under, and request it through the one QmarkMessageImages component that is added to
 * the scene. Then they run frames until the callback has come, because answers arrive later than
 * the request. What counts at the end is the sprite in the Image or the file in the storage.
 */
#include "engine/app/Application.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Image.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "game/shell/help/GuideMessageFormatter.h"
#include "game/shell/help/QmarkMessageImages.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// Flattens the parts into one string, so that a case checks kind, key and order in a single
// comparison. "Roll!" gives "text:Roll!|", and a message without parts gives an empty string.
std::string Split(std::string_view message) {
  std::string parts;
  for (const GuideMessageConfig& part : GuideMessageFormatter::FormatMessage(message)) {
    const bool isText = std::holds_alternative<GuideMessageTextConfig>(part);
    parts += (isText ? "text:" : "picture:") + std::visit([](const auto& each) { return each.Key; }, part) + "|";
  }
  return parts;
}

TEST(GuideMessageFormatterTest, SplitsATextAtItsPictures) {
  // The cases fix what happens to line breaks: one break on either side of a picture is dropped,
  // so three breaks after b.png leave "\n\nEnd". Spaces are kept. A tag that contains a line break
  // or lacks its closing bracket stays part of the text.
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"", ""},
      {"\n\n", ""},
      {"Roll!", "text:Roll!|"},
      {"[file=a.png]", "picture:a.png|"},
      {"Intro\n[file=a.png]\nMiddle[file=b.png]", "text:Intro|picture:a.png|text:Middle|picture:b.png|"},
      {"[file=a.png][file=b.png]\n\n\nEnd\n", "picture:a.png|picture:b.png|text:\n\nEnd|"},
      {"[file=broken\nline] [file=a.png] [file=open", "text:[file=broken\nline] |picture:a.png|text: [file=open|"},
  };
  for (const auto& [message, parts] : cases) EXPECT_EQ(Split(message), parts) << message;
  EXPECT_EQ(GuideMessageFormatter::GetImages("a[file=1]b[file=2]"), (std::vector<std::string>{"1", "2"}));
}

class GuideImagesTest : public ShellTest {
 protected:
  void OnSceneCreated(SceneObject& canvas) override { _images = &canvas.AddComponent<QmarkMessageImages>(); }

  static Image& NewImage() { return SceneObject::Create("picture").AddComponent<Image>(); }

  // Returns the name under which the server offers one of the game's help pictures.
  static std::string Published(const std::string& picture) {
    // The test knows only the start of the file name, so it searches the folder. The underscore
    // keeps "help_dice" from matching a name such as "help_dicey_1".
    for (const auto& file : std::filesystem::directory_iterator(Application::ContentFolder() / "assets")) {
      const std::string name = file.path().filename();
      if (name.starts_with(picture + "_")) return name;
    }
    throw std::runtime_error("no such picture: " + picture);
  }

  // Returns null if the picture cannot be loaded.
  std::shared_ptr<Sprite> Load(const std::string& name, Image& image) {
    // The outer optional tells "no answer yet" from the answer null. With a bare pointer, the wait
    // below could not end when a picture fails to load.
    std::optional<std::shared_ptr<Sprite>> loaded;
    _images->GetGraphic(name, &image, [&](const std::shared_ptr<Sprite>& sprite) { loaded = sprite; });
    EXPECT_TRUE(FramesUntil([&] { return loaded.has_value(); })) << name;
    return loaded.value_or(nullptr);
  }

  static IFileStorage& Files() { return *Services::Core()->FileStorage; }
  static std::string PathOf(const std::string& name) { return "qmark_messages/" + name; }

  Ref<QmarkMessageImages> _images;
};

TEST_F(GuideImagesTest, EveryoneWhoWaitsForAPictureGetsTheSame) {
  LogIn();
  const std::string name = Published("help_dice");
  Image& first = NewImage();
  Image& second = NewImage();
  std::string order;
  _images->GetGraphic(name, &first, [&](const auto&) { order += "first "; });
  _images->GetGraphic(name, &second, [&](const auto&) { order += "second "; });
  // The exact string shows that both callbacks ran once, in the order of the requests.
  ASSERT_TRUE(FramesUntil([&] { return order == "first second "; })) << order;
  // Without this check, two images without a sprite would pass the comparison that follows.
  ASSERT_NE(first.CurrentSprite(), nullptr);
  EXPECT_EQ(first.CurrentSprite(), second.CurrentSprite());
  EXPECT_TRUE(Files().FileExists(PathOf(name)));
}

TEST_F(GuideImagesTest, ALateAnswerDoesNotReplaceANewerPicture) {
  LogIn();
  Image& other = NewImage();
  // Loaded into another image first, to have the sprite that the final comparison expects.
  const std::shared_ptr<Sprite> wanted = Load(Published("help_dice"), other);
  ASSERT_NE(wanted, nullptr);
  Image& image = NewImage();
  bool isLateOneLoaded = false;
  _images->GetGraphic(Published("help_crits"), &image, [&](const auto&) { isLateOneLoaded = true; });
  _images->GetGraphic(Published("help_dice"), &image, {});
  // Waits for the outdated request, since the image could be overwritten only when that one is
  // answered. Checking earlier would prove nothing.
  ASSERT_TRUE(FramesUntil([&] { return isLateOneLoaded; }));
  EXPECT_EQ(image.CurrentSprite(), wanted);
}

TEST_F(GuideImagesTest, OnlyPlainNamesAreLoadedAndDamagedFilesAreReplaced) {
  LogIn();
  const std::string name = Published("help_dice");
  // Names with a folder part, a bare extension and an empty name must still be answered, with
  // null; a request without an answer fails inside Load.
  for (const std::string& wrong : {std::string("../") + name, "a/" + name, std::string(".png"), std::string()}) {
    EXPECT_EQ(Load(wrong, NewImage()), nullptr) << wrong;
  }

  // The stored file has the right name but holds only ten bytes of text. The size check below
  // shows that the file itself was replaced, not just the sprite in memory.
  ASSERT_TRUE(SaveFile(Files(), PathOf(name), std::string_view("no picture")));
  EXPECT_NE(Load(name, NewImage()), nullptr);
  EXPECT_GT(Files().GetFileSize(PathOf(name)), 1000);
}

TEST_F(GuideImagesTest, EachRunDownloadsThePicturesAnew) {
  LogIn();
  const std::string name = Published("help_dice");
  ASSERT_NE(Load(name, NewImage()), nullptr);
  StartGame();
  // Nothing requests the picture after the restart, so the file has to disappear through the start
  // of the game alone.
  EXPECT_TRUE(FramesUntil([&] { return !Files().FileExists(PathOf(name)); }));
}

}  // namespace
}  // namespace Zemlo
