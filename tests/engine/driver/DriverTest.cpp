#include <filesystem>
#include <fstream>

#include "engine/animation/Tween.h"
#include "engine/app/Application.h"
#include "engine/base/Command.h"
#include "engine/base/Type.h"
#include "engine/driver/Driver.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Screen.h"
#include "engine/ui/graphic/Image.h"
#include "tests/engine/scene/SceneTest.h"
#include "tests/support/TemporaryFolder.h"

namespace Engine {
namespace {

class Caption : public Component {
 public:
  std::string Text;
};
TYPE(Caption, Component) {
  Field("text", &Caption::Text);
}

std::string Spell(const InputEvent& event) {
  if (const auto* text = std::get_if<TextEvent>(&event)) return "text " + text->Text;
  if (const auto* key = std::get_if<KeyEvent>(&event)) {
    return "key " + std::string(NameOf(key->Code)) + (key->HasControl ? " control" : "") +
           (key->IsDown ? " down" : " up");
  }
  const auto& pointer = std::get<PointerEvent>(event);
  return std::string(std::array{"Down", "Move", "Up"}[static_cast<std::size_t>(pointer.What)]) + " " +
         WriteText(pointer.Position);
}

std::string said;
void Say(std::string words) {
  said = std::move(words);
}
COMMANDS("driver-test.") {
  Command("say", &Say, {}, {"words"});
}

class DriverTest : public SceneTest {
 protected:
  DriverTest() {
    Application::Start({.DataFolder = _folder, .ContentFolder = _folder});
    Screen::SetSize({540, 960});  // half the canvas reference size
    Top.AddComponent<Canvas>();
    Buy.Rect().SetAnchoredPosition({100, 0});
    Buy.AddComponent<Image>();
    Buy.AddComponent<Caption>().Text = "Buy";
  }
  ~DriverTest() override {
    Screen::Show(nullptr);
    Screen::SetSize({1080, 1920});
  }

  // Runs the script and returns the input events it produced, one line per frame with events.
  std::string Play(const std::string& script) {
    std::ofstream(_folder / "script.txt") << script;
    Driver::Start(_folder / "script.txt", _folder);
    std::string trace;
    const auto listen = [&trace] {
      std::string now;
      for (const InputEvent& event : Screen::TakeInput()) now += (now.empty() ? "" : ", ") + Spell(event);
      if (!now.empty()) trace += now + "\n";
    };
    const FrameHook beforeControls(FramePhase::Input, listen, -50);
    for (int frame = 0; frame < 2000 && !Application::IsQuitting(); ++frame) FrameLoop::Step(0.125);
    return trace;
  }

  SceneObject& Top = SceneObject::Create("canvas");
  SceneObject& Shop = SceneObject::Create("Shop", &Top);
  SceneObject& Buy = SceneObject::Create("buy", &Shop);

 private:
  const TemporaryFolder _folder;
};

TEST_F(DriverTest, TouchesAndTypesThroughTheInputQueue) {
  EXPECT_EQ(Play(R"(
      tap Shop/buy      # a comment
      drag buy 20 -40 0.25
      type "a \"b\" # c"
      key back
      key A control
      expect text Shop "Buy"
      command driver-test.say hello
      picture shop.png
      quit
      tap nothing)"),
            "Down 320 480, Up 320 480\n"
            "Down 320 480\nMove 325 470\nMove 330 460, Up 330 460\n"
            "text a \"b\" # c\n"
            "key Back down\nkey Back up\nkey A control down\nkey A control up\n");
  EXPECT_FALSE(Driver::HasFailed());
  EXPECT_EQ(said, "hello");
  EXPECT_EQ(Picture::SizeOfPng(Application::DataFolder() / "shop.png"), std::pair(540, 960));
  EXPECT_EQ(Written, "");
}

TEST_F(DriverTest, WaitsLongerWhenFramesAreSlow) {
  Buy.SetActive(false);
  TweenSequence::Create(&Buy).InsertCall(30, [this] { Buy.SetActive(true); });
  EXPECT_EQ(Play("tap buy\nquit"), "Down 320 480, Up 320 480\n");
  EXPECT_FALSE(Driver::HasFailed());
}

TEST_F(DriverTest, FailuresDescribeTheScreen) {
  SceneObject::Create("buy", &Top).SetActive(false);
  SceneObject::Create("Shop", &Top).AddComponent<Image>();
  SceneObject& covered = SceneObject::Create("covered", &Shop);
  covered.AddComponent<Image>();
  SceneObject& outside = SceneObject::Create("outside", &Shop);
  outside.Rect().SetAnchoredPosition({2000, 0});
  SceneObject::Create("faded", &Top).AddComponent<CanvasGroup>().SetAlpha(0);
  const std::string shown =
      "; no panel is shown\n  canvas\n    Shop\n      buy \"Buy\"\n      covered\n      outside\n    Shop";
  const std::pair<const char*, std::string> cases[] = {
      {"tap sell", "there is no \"sell\"" + shown},
      {"wait panel Shop 1", "there is no panel \"Shop\"" + shown},
      {"expect text buy Sell", "\"buy\" says \"Buy\", not \"Sell\""},
      {"tap Shop", "\"Shop\" may be any of\n  canvas.Shop\n  canvas.Shop"},
      {"tap covered", "\"covered\" is covered by canvas.Shop"},
      {"tap outside", "\"outside\" lies off the screen"},
      {"tap faded", "there is no \"faded\"" + shown},
      {"tap Shop[5]", "there is no \"Shop[5]\"" + shown},
      {"tab Shop", "there is no \"tab\""},
      {"tap", "\"tap\" needs more words"},
      {"press buy long", "\"long\" is no number"},
      {"key any", "there is no key \"any\""},
      {"command driver-test.shout", "the console has no \"driver-test.shout\""},
  };
  for (const auto& [script, expected] : cases) {
    Application::Start({.DataFolder = Application::DataFolder(), .ContentFolder = Application::ContentFolder()});
    Written.clear();
    Play(script);
    EXPECT_TRUE(Driver::HasFailed()) << script;
    EXPECT_EQ(Written.substr(Written.find("script.txt")), "script.txt:1: " + expected + " []\n") << script;
  }
}

}  // namespace
}  // namespace Engine
