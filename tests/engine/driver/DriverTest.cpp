/*
 * Runs driver scripts against a small scene of a canvas, a shop and a buy object, and checks the
 * input they cause, their results and their error messages. Play reads a script line by line,
 * starts each command and steps the frame loop until it is done, while a hook writes down the
 * input of every frame. Some tests call DriverCommands::Run directly because they need its result
 * text or have their own buttons react. Frames last 0.125 seconds, so the expected times are
 * multiples of that.
 */
#include <functional>
#include <tuple>

#include "engine/animation/Tween.h"
#include "engine/app/Application.h"
#include "engine/base/Command.h"
#include "engine/base/Console.h"
#include "engine/base/Type.h"
#include "engine/controls/Button.h"
#include "engine/controls/PointerSystem.h"
#include "engine/controls/Selectable.h"
#include "engine/controls/TouchArea.h"
#include "engine/driver/DriverCommands.h"
#include "engine/driver/OnScreen.h"
#include "engine/driver/Script.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/Screen.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "tests/engine/scene/SceneTest.h"
#include "tests/support/TemporaryFolder.h"

namespace Engine {
namespace {

class Caption : public Component {
 public:
  std::string Text;
};
// The driver cannot know this class, so it can find the text only through the field registered
// here.
TYPE(Caption, Component) {
  Field("text", &Caption::Text);
}

// The names in the array must keep the order of PointerEvent::Kind, which is their index. A window
// event would make std::get throw.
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
  // The window is half as large as the canvas. The buy object sits 100 canvas units right of the
  // middle, so its place in the window is 270 + 50 = 320 and 480, the point that the tests expect
  // for a tap.
  DriverTest() {
    Application::Start({.DataFolder = _folder, .ContentFolder = _folder, .IsDevelopmentBuild = true});
    Screen::Show(Window::OpenHidden({.Width = 540, .Height = 960}));  // half of what the canvas counts
    Screen::CurrentWindow()->StartTextInput({});
    Top.AddComponent<Canvas>();
    Buy.Rect().SetAnchoredPosition({100, 0});
    Buy.AddComponent<Image>();
    Buy.AddComponent<Caption>().Text = "Buy";
  }
  // The application, the screen and the pointers outlive a test, so what was changed is put back
  // for the next one.
  ~DriverTest() override {
    PointerSystem::CancelAll();
    Screen::Show(nullptr);
    Application::SetDevelopmentBuild(false);
    Screen::SetSize({1080, 1920});
  }

  // Returns the input events that the script caused, one line for each frame that had any.
  std::string Play(const std::string& script) {
    std::string heard;
    const auto listen = [&heard] {
      std::string now;
      for (const InputEvent& event : Screen::TakeInput()) now += (now.empty() ? "" : ", ") + Spell(event);
      if (!now.empty()) heard += now + "\n";
    };
    const FrameHook beforeControls(FramePhase::Input, listen, -50);
    for (const ScriptLine& line : ReadScript(script)) {
      // A command may need many frames. Its result is polled between frames, and the first failure
      // ends the script, leaving its text in Failure.
      const auto result = DriverCommands::Run(line.Words, _folder);
      while (!result->IsDone) FrameLoop::Step(0.125);
      Failure = result->HasFailed ? result->Text : "";
      if (result->HasFailed) break;
    }
    return heard;
  }

  // Adds a row that its list clips, in front of the shop's background.
  SceneObject& AddHiddenRow() {
    Shop.AddComponent<Image>();
    Shop.Rect().SetSize({1000, 1000});
    SceneObject& list = SceneObject::Create("list", &Shop);
    list.Rect().SetSize({50, 50});
    list.AddComponent<RectMask>();
    SceneObject& row = SceneObject::Create("row", &list);
    // The list shows only 25 units above and below its middle, so a row at 300 is clipped
    // entirely.
    row.Rect().SetAnchoredPosition({0, 300});
    row.AddComponent<Image>();
    return row;
  }

  std::string Failure;
  // These are initialized in the order of declaration, and each is the parent of the next.
  SceneObject& Top = SceneObject::Create("canvas");
  SceneObject& Shop = SceneObject::Create("Shop", &Top);
  SceneObject& Buy = SceneObject::Create("buy", &Shop);

 private:
  const TemporaryFolder _folder;
};

TEST_F(DriverTest, TouchesAndTypesThroughTheInputQueue) {
  // Script distances are canvas units, so 20 -40 moves by 10 and -20 pixels; 0.25 seconds make two
  // frames with a stop at 325 470. A lone dot lets a frame pass without a tap, and a plus sign
  // puts a tap into the same frame as the one before.
  EXPECT_EQ(Play(R"(
      tap Shop/buy      # a comment
      drag buy 20 -40 0.25
      type "a \"b\" # c"
      type "iż" 0
      type "ok" 1
      key back
      key A control
      expect text Shop "Buy"
      command driver-test.say hello
      doubletap buy
      fingers buy . buy@20,-40 +buy
      expect contains Shop 'uy'
      expect no object sell
      expect count buy 1
      picture shop)"),
            "Down 320 480, Up 320 480\n"
            "Down 320 480\nMove 325 470\nMove 330 460, Up 330 460\n"
            "text a \"b\" # c\n"
            "text i, text ż\ntext o\ntext k\n"
            "key Back down\nkey Back up\nkey A control down\nkey A control up\n"
            "Down 320 480, Up 320 480\nDown 320 480, Up 320 480\n"
            "Down 320 480, Up 320 480\nDown 330 460, Up 330 460, Down 320 480, Up 320 480\n");
  EXPECT_EQ(Failure, "");
  EXPECT_EQ(said, "hello");
  EXPECT_EQ(Picture::SizeOfPng(Application::DataFolder() / "shop.png"), std::pair(540, 960));
  EXPECT_EQ(Written, "");
}

TEST_F(DriverTest, WaitsForAnObjectToAppear) {
  Buy.SetActive(false);
  // The tap has to keep waiting for 10 seconds, or 80 frames, before its object is there.
  TweenSequence::Create(&Buy).InsertCall(10, [this] { Buy.SetActive(true); });
  EXPECT_EQ(Play("tap buy"), "Down 320 480, Up 320 480\n");
  EXPECT_EQ(Failure, "");
}

// Two taps with a frame between them. The first one changes something.
TEST_F(DriverTest, TellsSinceWhenQuickTapsTouchTheSameThing) {
  auto& button = Buy.AddComponent<Button>();
  SceneObject& question = SceneObject::Create("yes", &Shop);
  question.Rect().SetAnchoredPosition({100, 0});
  question.AddComponent<Image>();
  question.AddComponent<Button>();
  question.SetActive(false);
  auto& seller = SceneObject::Create("seller", &Shop).AddComponent<Label>();
  // The order matters, since each change starts from the text the previous one left. New or
  // different words count as a change, but a clock that goes from 0:59 to 0:58 does not. The last
  // case puts another button over the same spot.
  const std::tuple<std::function<void()>, const char*> cases[] = {
      {[] {}, "Shop.buy"},
      {[&] { seller.SetText("Player12"); }, "Shop.buy, new for 0.125 s"},
      {[&] { seller.SetText("Player13"); }, "Shop.buy, new for 0.125 s"},
      {[&] { seller.SetText("Player13 0:59"); }, "Shop.buy, new for 0.125 s"},
      {[&] { seller.SetText("Player13 0:58"); }, "Shop.buy"},
      {[&] { question.SetActive(true); }, "Shop.yes, new for 0.125 s"}};
  std::string line;
  Console::SetObserver([&](LogType, std::string_view text) {
    // Both taps are reported, and the later line replaces the earlier one, so the second tap is
    // compared.
    if (text.find("tap") != text.npos) line = text;
  });
  for (const auto& [change, expected] : cases) {
    // Without this, the changes of earlier cases would run again with each click.
    button.Clicked.RemoveAll();
    button.Clicked.Add(&Buy, change);
    const auto result = DriverCommands::Run({"fingers", "buy", ".", "buy"}, {});
    while (!result->IsDone) FrameLoop::Step(0.125);
    EXPECT_EQ(line, std::string("[FINGERS] tap at 320 480 on canvas.") + expected);
  }
  // The observer refers to a local string, so it must not outlive the test.
  Console::SetObserver(nullptr);
}

TEST_F(DriverTest, CountsTheTapsThatAreLostUntilAControlReacts) {
  Buy.AddComponent<Button>();
  SceneObject& blocker = SceneObject::Create("blocker", &Top);  // cannot be seen
  blocker.Rect().SetSize({2000, 2000});
  blocker.AddComponent<TouchArea>();
  TweenSequence::Create(&Buy).InsertCall(0.6, [&] { blocker.SetActive(false); });
  const auto result = DriverCommands::Run({"insist", "buy", "0.2"}, {});
  while (!result->IsDone) FrameLoop::Step(0.125);
  // Two taps are lost before the blocker goes. With frames of 0.125 seconds, a pause of 0.2
  // becomes 0.25, and two of them make 0.5.
  EXPECT_EQ(result->Text, "2 0.5");
}

TEST_F(DriverTest, ListsWhatTakesTouches) {
  EXPECT_EQ(DriverCommands::Run({"touchable"}, {})->Text, "");
  Buy.AddComponent<Selectable>();
  for (int copy = 0; copy < 2; ++copy) {  // the second covers the first
    SceneObject& other = SceneObject::Create("buy", &Shop);
    other.Rect().SetAnchoredPosition({-200, 0});
    other.AddComponent<Image>();
    other.AddComponent<Selectable>();
  }
  AddHiddenRow().AddComponent<Selectable>();
  // Index 1 is missing because the last copy covers it, yet it still counts in the numbering. The
  // clipped row is left out as well.
  EXPECT_EQ(DriverCommands::Run({"touchable"}, {})->Text, "buy[0] in canvas\nbuy[2] in canvas\n");
}

TEST_F(DriverTest, ExplainsFailures) {
  // Inactive, so it neither makes "buy" ambiguous nor counts as shown.
  SceneObject::Create("buy", &Top).SetActive(false);
  // A second shop with the same name makes the path ambiguous. It is drawn after the first one and
  // so lies over "covered" in the middle of the canvas.
  SceneObject::Create("Shop", &Top).AddComponent<Image>();
  SceneObject& covered = SceneObject::Create("covered", &Shop);
  covered.AddComponent<Image>();
  SceneObject& outside = SceneObject::Create("outside", &Shop);
  outside.Rect().SetAnchoredPosition({2000, 0});
  AddHiddenRow();
  SceneObject::Create("faded", &Top).AddComponent<CanvasGroup>().SetAlpha(0);
  const std::pair<const char*, const char*> cases[] = {
      {"tap sell", "there is no \"sell\""},
      {"wait panel Shop 1", "there is no panel \"Shop\""},
      {"expect text buy Sell", "\"buy\" says \"Buy\""},
      {"expect contains buy Sell", "no text in \"buy\" contains \"Sell\""},
      {"expect no object buy", "\"buy\" is still shown"},
      {"expect count Shop 1", "found 2 of \"Shop\""},
      {"expect enabled buy", "\"buy\" is not a control"},
      {"tap Shop", "\"Shop\" is ambiguous:\n  canvas.Shop\n  canvas.Shop"},
      {"tap covered", "\"covered\" is covered by canvas.Shop"},
      {"tap outside", "\"outside\" is off the screen"},
      {"tap row", "\"row\" is scrolled out of sight"},
      {"tap faded", "there is no \"faded\""},
      {"tap Shop[5]", "there is no \"Shop[5]\""},
      {"tab Shop", "unknown command"},
      {"tap", "usage: tap PATH"},
      {"tap buy now", "usage: tap PATH"},
      {"press buy long", "\"long\" is not a number"},
      {"key any", "there is no key \"any\""},
      {"command driver-test.shout", "the console has no \"driver-test.shout\""},
  };
  for (const auto& [script, expected] : cases) {
    // The recorded input does not matter here; Play leaves the message in Failure.
    Play(script);
    EXPECT_EQ(Failure, expected) << script;
  }
  EXPECT_EQ(OnScreen::Describe(), "no panel is shown\n  canvas\n    Shop\n      buy \"Buy\"");
}

}  // namespace
}  // namespace Engine
