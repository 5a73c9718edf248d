/*
 * Exercises the console window built from its template: printing, scrolling, font and button
 * sizes, and dragging. Text goes straight to the view, and results are read from the scene
 * objects. CreateWindow destroys the whole scene and builds it again, so a second call in a test
 * shows which settings outlive a window. Settle runs four short frames so that pending changes
 * take effect.
 */
#include "engine/app/Application.h"
#include "engine/app/Preferences.h"
#include "engine/controls/Pointer.h"
#include "engine/controls/PointerSystem.h"
#include "engine/template/Templates.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "framework/diagnostics/console/window/ConsoleBehaviour.h"
#include "framework/diagnostics/console/window/ConsoleFontChanger.h"
#include "framework/diagnostics/console/window/ConsoleSlots.h"
#include "tests/framework/core/engine/SceneCoreFixture.h"

namespace Halvik::DevConsole {
namespace {

// The shipped window, without a console service.
class ConsoleWindowTest : public SceneCoreTest {
 protected:
  ConsoleWindowTest() {
    Engine::Application::Start({.DataFolder = Folder.Path() + "/app"});
    // Must come before the window is created, which would otherwise open with a size kept earlier.
    Preferences::DeleteAll();
    CreateWindow();
  }

  void CreateWindow() {
    // Labels and references taken from the previous window are invalid after this; the three
    // members are looked up again below.
    SceneTree::DestroyAll();
    SceneObject& canvas = SceneObject::Create("canvas");
    canvas.AddComponent<Canvas>().SetReferenceSize({450, 800});
    Templates::Create("ConsoleWindow", &canvas);
    View = canvas.GetComponentInChildren<ConsoleBehaviour>();
    Field = canvas.GetComponentInChildren<TextInput>();
    Scroll = canvas.GetComponentInChildren<ScrollView>();
    Settle();
  }
  void Settle() {
    for (int frame = 0; frame < 4; ++frame) {
      Core->Tick();
      FrameLoop::Step(0.02);
    }
  }
  void AddLines(int count) {
    for (int line = 0; line < count; ++line) View->AddText(MessageType::Info, "line");
    Settle();
  }
  std::vector<Label*> Labels() const { return Scroll->Content()->GetComponentsInChildren<Label>(); }
  std::string Shown() const {
    std::string text;
    for (const Label* label : Labels()) text += label->Text() + ";";
    return text;
  }

  Ref<ConsoleBehaviour> View;
  Ref<TextInput> Field;
  Ref<ScrollView> Scroll;
};

TEST_F(ConsoleWindowTest, LinesPrintedWhileHiddenComeFirst) {
  View->AddText(MessageType::Info, "one");
  View->Close();
  View->AddText(MessageType::Error, "two");
  View->Host().SetActive(true);
  // A lone backtick is cleared from the field when the window opens, and the field is still put
  // into editing.
  Field->SetText("`");
  Settle();
  EXPECT_EQ(Field->Text(), "");
  EXPECT_TRUE(Field->IsEditing());

  // Only the first letter is lowered. It takes two bytes in UTF-8, so lowering a single byte would
  // not do.
  Field->SetText("Żuraw Go");
  View->Execute();
  EXPECT_EQ(Shown(), "one;two;> żuraw Go;");
  EXPECT_EQ(Field->Text(), "");
  EXPECT_NE(Labels()[0]->Tint(), Labels()[1]->Tint());

  Core->EventsHub->Rise(std::make_shared<ClearConsoleEvent>());
  Settle();
  EXPECT_EQ(Shown(), "");
}

TEST_F(ConsoleWindowTest, FollowsNewLinesOnlyNearTheEnd) {
  AddLines(5);
  // Together 65 lines, enough to scroll; position 0 is the end of the list.
  AddLines(60);
  EXPECT_NEAR(Scroll->NormalizedPosition().Y, 0, 0.001);

  Scroll->SetVerticalPosition(0.5f);
  // The offset is compared here because the normalized position shifts as the content grows, even
  // if the view stays put.
  const float offset = Scroll->Content()->Rect().AnchoredPosition().Y;
  AddLines(3);
  EXPECT_NEAR(Scroll->Content()->Rect().AnchoredPosition().Y, offset, 0.01);

  // Not quite at the end, but near enough for the window to follow new lines.
  Scroll->SetVerticalPosition(0.005f);
  AddLines(3);
  EXPECT_NEAR(Scroll->NormalizedPosition().Y, 0, 0.001);
}

TEST_F(ConsoleWindowTest, InfoLineIsHiddenWhileEmpty) {
  for (const char* info : {"dev server", ""}) {
    Core->EventsHub->Rise(std::make_shared<ConsoleInfoEvent>(info));
    Settle();
    EXPECT_EQ(View->Host().Find("info")->IsActive(), *info != '\0');
  }
}

TEST_F(ConsoleWindowTest, FontSizeAndButtonScaleAreAppliedAndKept) {
  AddLines(1);
  const float lineHeight = Labels()[0]->Host().Rect().Height();
  CommandInfo::Find("console.font.size")->Run(std::vector<std::string>{"24"});
  CommandInfo::Find("console.buttons.scale")->Run(std::vector<std::string>{"1.5"});
  Settle();
  // Twice the height at size 24 fits a starting size of 12.
  EXPECT_NEAR(Labels()[0]->Host().Rect().Height(), 2 * lineHeight, 1);
  // 90 at a scale of 1.5 fits a height of 60 at scale 1.
  EXPECT_EQ(Field->Host().Parent()->Rect().Height(), 90) << "the output makes room for the higher field";

  CreateWindow();
  AddLines(1);
  EXPECT_EQ(Labels()[0]->FontSize(), 24);
  EXPECT_EQ(Field->TextLabel()->FontSize(), 28);
  EXPECT_EQ(Field->Host().Rect().Height(), 90);
  const RectTransform& button = View->Host().Find("buttons/run")->Rect();
  EXPECT_EQ(button.Scale().X, 1.5f);

  // A negative scale falls back to 1.
  CommandInfo::Find("console.buttons.scale")->Run(std::vector<std::string>{"-1"});
  EXPECT_EQ(button.Scale().X, 1);
  // Sizes out of range are clamped: 0 gives 12, and 100000 gives the maximum.
  for (const auto& [asked, applied] : {std::pair{0, 12}, {100000, ConsoleFontChanger::MaxFontSize}}) {
    ConsoleFontChanger::SetFontSize(asked);
    Settle();
    EXPECT_EQ(Labels()[0]->FontSize(), applied);
  }
}

TEST_F(ConsoleWindowTest, DraggedHeightIsKeptAndStaysOnScreen) {
  const auto dragUp = [&](float units) {
    Pointer pointer;
    // The pointer moves in pixels while heights are in canvas units, so the distance is converted
    // first.
    pointer.Delta = {0, units * Canvas::RootOf(View->Host())->PixelsPerUnit()};
    PointerSystem::Send(*View->Host().Find("handle"), &IDragHandler::OnDrag, pointer);
    return View->Host().Rect().Height();
  };
  const float height = View->Host().Rect().Height();
  EXPECT_NEAR(dragUp(99.5f), height - 99.5f, 0.01);
  CreateWindow();
  // Dragging up by 99.5 made the window 99.5 lower, but the new window is 100 lower: the kept
  // height has lost its half unit.
  EXPECT_EQ(View->Host().Rect().Height(), height - 100);
  // Dragging far past either limit stops at 240 or at the parent's full height.
  EXPECT_EQ(dragUp(5000), 240);
  EXPECT_NEAR(dragUp(-5000), View->Host().Parent()->Rect().Height(), 0.01);
}

}  // namespace
}  // namespace Halvik::DevConsole
