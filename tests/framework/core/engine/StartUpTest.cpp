/*
 * Runs the framework as a whole: the fixture starts the engine with a temporary data folder and
 * opens a scene whose initializer builds the services. The tests then step frames, write to the
 * console or pause the application. Results are read from the log and settings files after End(),
 * because the shutdown itself logs and saves.
 */
#include <fstream>
#include <thread>

#include "engine/app/Application.h"
#include "engine/scene/Scenes.h"
#include "framework/core/ICallDelayer.h"
#include "framework/core/engine/EngineLogsConnector.h"
#include "framework/core/engine/EngineServicesWrapper.h"
#include "framework/core/engine/HalvikInitializer.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/core/files/JsonFileLocalDataStorage.h"
#include "tests/framework/core/engine/SceneCoreFixture.h"

namespace Halvik {
namespace {

class TestInitializer : public HalvikInitializer {
  std::string GameVersion() const override { return "1.24.3"; }
};

// Starts the whole framework from a first scene.
class StartUpTest : public testing::Test {
 protected:
  // The scene must be registered before it is opened. The terminal level applies beyond this
  // object, so the destructor sets it again.
  StartUpTest() {
    Console::SetTerminalLevel(LogType::Exception);
    Application::Start({.DataFolder = _folder / "data"});
    Scenes::Register("first", [](SceneObject& root) { root.AddComponent<TestInitializer>(); });
    Scenes::Open("first");
  }
  ~StartUpTest() override {
    End();
    Console::SetTerminalLevel(LogType::Log);
  }
  // Tests that read the files call this themselves and the destructor calls it again, so both
  // steps must tolerate a second run.
  static void End() {
    Application::End();
    Services::SetServiceLocator(nullptr);
  }

  // Returns the log file's lines without timestamps.
  std::string LogFile() const {
    const auto file = std::filesystem::directory_iterator(_folder / "data/halvik/logs")->path();
    std::ifstream stream(file);
    std::string text;
    for (std::string line; std::getline(stream, line);) {
      // Drops up to three leading bracketed fields. A fourth one, the level, stays, so a line ends
      // up as "[WARNING] careful".
      for (int field = 0; field < 3 && line.starts_with("["); ++field) line.erase(0, line.find("] ") + 2);
      text += line + "\n";
    }
    return text;
  }

  TemporaryFolder _folder;
};

// Checks that the parts appear in the text in order.
testing::AssertionResult HasInOrder(const std::string& text, std::initializer_list<std::string_view> parts) {
  std::size_t from = 0;
  for (const std::string_view part : parts) {
    const std::size_t at = text.find(part, from);
    if (at == std::string::npos) return testing::AssertionFailure() << "no \"" << part << "\" there in\n" << text;
    // Continuing behind the match keeps parts from overlapping: "a", "a" needs two occurrences.
    from = at + part.size();
  }
  return testing::AssertionSuccess();
}

// Listeners share Received, which shows their calls in order, so a test has to clear it first.
// OnQuit writes before it throws, so a failing handler leaves its trace too.
struct StartUpListener : Tracked {
  void OnQuit() {
    Received += "quit ";
    if (Fails) throw std::runtime_error("no settings today");
  }
  void OnPause(bool isPaused) { Received += isPaused ? "paused " : "resumed "; }

  bool Fails = false;
  static inline std::string Received;
};

TEST_F(StartUpTest, TheFirstSceneBuildsTheFrameworkAndLogsIt) {
  FrameLoop::Step();
  FrameLoop::Step();
  EXPECT_EQ(Services::Core()->FrameCountProvider->GetFrameCount(), Time::FrameCount());
  EXPECT_TRUE(Services::Core()->EngineServicesWrapper->OnEngineServicesInitialized().IsResolved());
  End();
  EXPECT_TRUE(
      HasInOrder(LogFile(), {"Halvik Core Service Locator created", "Halvik.EngineLogsConnector",
                             "Halvik.CoroutineRunner as Halvik.ICoroutineRunner",
                             "Halvik initialized, game version 1.24.3", "Device Info\nplatform: android\n",
                             "ENGINE_SERVICES: start init", "ENGINE_SERVICES: init finished", "application quitting"}));
}

TEST_F(StartUpTest, TheRunnerSurvivesSceneChanges) {
  Scenes::Register("second", [](SceneObject&) {});
  Scenes::Open("second");
  FrameLoop::Step();
  ASSERT_NE(Services::Core()->CoroutineRunner(), nullptr);
  bool isCalled = false;
  // A delay of one frame must end within the next step, which needs a runner that outlived the
  // first scene.
  EXPECT_TRUE(Services::Core()->CallDelayer->TryToDelayCallFrames(1, [&] { isCalled = true; }));
  FrameLoop::Step();
  EXPECT_TRUE(isCalled);
}

TEST_F(StartUpTest, AllQuitHandlersRunEvenIfOneThrows) {
  StartUpListener::Received.clear();
  StartUpListener failing, other;
  failing.Fails = true;
  IApplicationController& application = *Services::Core()->ApplicationController;
  application.AddOnApplicationQuit({&failing, &StartUpListener::OnQuit});
  application.AddOnApplicationQuit({&other, &StartUpListener::OnQuit});
  // Added a second time, but the expected text has just two "quit", one from failing and one from
  // other: a repeated handler runs once.
  application.AddOnApplicationQuit({&other, &StartUpListener::OnQuit});
  application.AddOnApplicationPause({&other, &StartUpListener::OnPause});

  Application::SetPaused(true);
  Application::SetPaused(false);
  End();
  EXPECT_EQ(StartUpListener::Received, "paused resumed quit quit ");
  EXPECT_TRUE(HasInOrder(LogFile(), {"application paused: True", "application paused: False", "application quitting",
                                     "no settings today"}));
}

TEST_F(StartUpTest, SavesSettingsChangedDuringShutdown) {
  const auto store = JsonFileLocalDataStorage::Create(*Services::Core(), "", "settings.dat");
  struct Closing : Component {
    // Runs while the application is ending, so the store must still accept and write a change this
    // late.
    void OnDestroy() override { Store->Save("zoom", 8); }
    std::shared_ptr<ILocalDataStorage> Store;
  };
  SceneObject::Create("closing").AddComponent<Closing>().Store = store;
  store->Save("volume", 7);
  End();
  std::ifstream file(_folder / "data/halvik/settings.dat");
  EXPECT_TRUE(HasInOrder(std::string(std::istreambuf_iterator(file), {}), {R"("volume": "7")", R"("zoom": "8")"}));
}

TEST_F(StartUpTest, ForwardsEngineConsoleMessagesToTheLog) {
  // Differs in case from the message below, which must match all the same. The call stack then
  // goes to a separate info entry ahead of the exception.
  Services::Core()->GetService<EngineLogsConnector>()->SetErrorsToHideCallStack({"Known Failure"});
  Console::Write({.Type = LogType::Warning, .Text = "careful", .StackTrace = "ignored"});
  Console::Write({.Type = LogType::Exception, .Text = "known failure", .StackTrace = "in A"});
  Console::Write({.Type = LogType::Exception, .Text = "new failure", .StackTrace = "in B"});
  std::jthread([] {
    // From another thread this error is not forwarded, but the exception after it is.
    Console::Write(LogType::Error, "a thread's own matter");
    Console::Write(LogType::Exception, "thread failure");
  }).join();
  End();
  const std::string log = LogFile();
  EXPECT_TRUE(HasInOrder(
      log, {"[WARNING] careful\n", "EXCEPTION INFO: hidden stacktrace\nin A\n", "[EXCEPTION] known failure\n",
            "[EXCEPTION] new failure\nin B\n", "[EXCEPTION] thread failure\n"}));
  EXPECT_EQ(log.find("ignored"), log.npos);
  EXPECT_EQ(log.find("a thread's own matter"), log.npos);
}

}  // namespace
}  // namespace Halvik
