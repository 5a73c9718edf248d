/*
 * Checks which log messages the viewer passes to the engine console, how it shortens them and how
 * it names their scene object. Print() hands messages to the dispatcher, so Shown() ticks the core
 * before it returns what the console listener collected.
 */
#include "engine/scene/SceneObject.h"
#include "framework/core/engine/EngineConsoleLogViewer.h"
#include "tests/framework/core/engine/SceneCoreFixture.h"

namespace Halvik {
namespace {

class EngineConsoleLogViewerTest : public SceneCoreTest {
 protected:
  EngineConsoleLogViewerTest() {
    // The level and the listener are global, so the destructor restores both; the listener also
    // refers to this object.
    Console::SetTerminalLevel(LogType::Exception);
    Console::SetListeners([this](const ConsoleMessage& message) { _shown.push_back(message); }, {});
  }
  ~EngineConsoleLogViewerTest() override {
    Console::SetListeners({}, {});
    Console::SetTerminalLevel(LogType::Log);
  }
  std::vector<ConsoleMessage> Shown() {
    Core->Tick();
    return std::exchange(_shown, {});
  }

 private:
  std::vector<ConsoleMessage> _shown;
};

TEST_F(EngineConsoleLogViewerTest, ShowsWarningsOrEverythingWhenVerbose) {
  for (const bool isVerbose : {false, true}) {
    EngineConsoleLogViewer viewer(isVerbose);
    // Printed before Initialize(), so it is dropped even though it is an error.
    viewer.Print(true, Priority::Error, nullptr, "too early", nullptr);
    viewer.Initialize(Core->Dispatcher);
    viewer.Print(true, Priority::Info, nullptr, "info", nullptr);
    // Info with false as the first argument is not shown even when verbose, whereas a warning is
    // shown in both modes.
    viewer.Print(false, Priority::Info, nullptr, "never", nullptr);
    viewer.Print(false, Priority::Warning, nullptr, "warning", nullptr);
    std::string texts;
    for (const ConsoleMessage& message : Shown()) texts += message.Text + " ";
    EXPECT_EQ(texts, isVerbose ? "info warning " : "warning ");
  }
}

TEST_F(EngineConsoleLogViewerTest, TruncatesLongMessagesAndAddsTheScenePath) {
  SceneObject& icon = SceneObject::Create("Icon", &SceneObject::Create("Canvas"));
  EngineConsoleLogViewer viewer(false);
  viewer.Initialize(Core->Dispatcher);
  // In UTF-8 each "ż" takes two bytes, so the first one covers bytes 16'000 and 16'001. It is kept
  // whole, and the second is cut.
  viewer.Print(false, Priority::Warning, nullptr, std::string(15'999, 'x') + "żż", &icon);
  const std::vector<ConsoleMessage> shown = Shown();
  ASSERT_EQ(shown.size(), 1u);
  EXPECT_EQ(shown[0].Text, std::string(15'999, 'x') + "ż...<more in log file>");
  // The path runs from the parent down to the object, joined by dots.
  EXPECT_EQ(shown[0].Context, "Canvas.Icon");
  EXPECT_EQ(viewer.GetContextString(&icon), "Canvas.Icon");
}

}  // namespace
}  // namespace Halvik
