/*
 * Checks how the application starts, pauses and quits, and how preferences, resources and device
 * facts are read. Each test gets its own temporary folder with a data and a content part, and
 * Start points the application at them. Components report life cycle events to one shared trace.
 * Restart makes the application forget what it holds in memory, so that what follows proves what
 * was written to disk.
 */
#include <csignal>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/app/Application.h"
#include "engine/app/DeviceFacts.h"
#include "engine/app/Preferences.h"
#include "engine/app/Resources.h"
#include "engine/base/File.h"
#include "engine/base/Type.h"
#include "engine/ui/Screen.h"
#include "tests/engine/scene/SceneTest.h"
#include "tests/support/TemporaryFolder.h"

namespace Engine {

namespace fs = std::filesystem;

struct TestSettings {
  int Port = 80;
  std::string Host = "localhost";
};
TYPE(TestSettings, void) {
  Member("port", &TestSettings::Port);
  Member("host", &TestSettings::Host);
}

namespace {

// Kept outside the component, because the last entry is written while that component is being
// destroyed and has to be readable afterwards.
std::string applicationTrace;

class Listener : public Component {
 public:
  void Record() { applicationTrace += "quitting "; }

 protected:
  void OnApplicationPause(bool isPaused) override { applicationTrace += isPaused ? "paused " : "resumed "; }
  void OnDestroy() override { applicationTrace += "destroyed "; }
};

}  // namespace

class ApplicationTest : public SceneTest {
 protected:
  ApplicationTest() {
    applicationTrace.clear();
    Start();
  }
  ~ApplicationTest() override {
    Resources::UnloadUnused();
    // The body runs before the members are destroyed, so the application is pointed away from the
    // data folder while the temporary folder still exists.
    Application::Start({.DataFolder = Folder / "none", .ContentFolder = Folder});
  }
  void Start() { Application::Start({.DataFolder = Folder / "data", .ContentFolder = Folder / "content"}); }
  // Simulates a restart, so that preferences are reloaded from disk.
  void Restart() {
    Application::Start({.DataFolder = Folder / "none"});
    // This lookup makes the preferences load while another data folder is set; the Start below
    // then has to read the real file again.
    Preferences::Has("");
    Start();
  }
  void Write(const fs::path& file, std::string_view text) const {
    fs::create_directories((Folder / file).parent_path());
    std::ofstream(Folder / file) << text;
  }

  const TemporaryFolder Temporary;
  // Initialised from Temporary, so it must be declared after it.
  const fs::path Folder = Temporary;
};

TEST_F(ApplicationTest, SigtermShutsDownCleanlyAndOnce) {
  Listener& listener = SceneObject::Create("listener").AddComponent<Listener>();
  Application::Quitting().Add(&listener, &Listener::Record);
  // Set during quitting and never saved by the test. Finding it after the restart shows that
  // shutting down saves preferences after its listeners have run.
  Application::Quitting().Add(&listener, [] { Preferences::SetText("last", "word"); });
  int frames = 0;
  FrameHook hook(FramePhase::Update, [&] {
    if (++frames == 3) std::raise(SIGTERM);
  });
  FrameLoop::SetTargetRate(0);
  FrameLoop::Run();
  // The shutdown has already happened inside Run; ending once more must not notify anybody again.
  Application::End();
  FrameLoop::SetTargetRate(60);
  EXPECT_EQ(frames, 3);
  EXPECT_EQ(applicationTrace, "quitting destroyed ");
  Restart();
  EXPECT_EQ(Preferences::GetText("last"), "word");
}

TEST_F(ApplicationTest, ClosingTheWindowShutsDownCleanly) {
  Listener& listener = SceneObject::Create("listener").AddComponent<Listener>();
  Application::Quitting().Add(&listener, &Listener::Record);
  auto window = Window::OpenHidden({.Width = 1080, .Height = 1920});
  // The event has to be posted before the window is moved to the screen, as the pointer is empty
  // after that.
  window->Post(WindowEvent::CloseRequested);
  Screen::Show(std::move(window));
  FrameLoop::Run();
  Screen::Show(nullptr);
  EXPECT_EQ(applicationTrace, "quitting destroyed ");
}

TEST_F(ApplicationTest, RealSecondsCountFromTheStartOfTheWaitInALongFrame) {
  using Clock = std::chrono::steady_clock;
  const auto wait = [](Clock::duration* waited) -> Sequence {
    co_await NextFrame();
    // Makes the frame longer than the wait of 50 ms. A wait counted from the start of the frame
    // would already be over and return at once.
    std::this_thread::sleep_for(std::chrono::milliseconds(60));
    const Clock::time_point start = Clock::now();
    co_await RealSeconds(0.05);
    *waited = Clock::now() - start;
    Application::Quit();
  };
  Clock::duration waited{};
  SceneObject::Create("listener").AddComponent<Listener>().StartSequence(wait(&waited));
  FrameLoop::Run();
  // The limit is 1 microsecond below 50 ms to allow for rounding.
  EXPECT_GE(waited, std::chrono::microseconds(49'999));
}

TEST_F(ApplicationTest, BacksUpDamagedPreferences) {
  // The list is not a supported value, but the level beside it can still be used.
  constexpr std::string_view damaged = R"({"level": 3, "list": [1]})";
  Write("data/preferences.json", damaged);
  Restart();
  EXPECT_EQ(Preferences::GetInt("level"), 3);
  Preferences::SetInt("level", 4);
  EXPECT_TRUE(Preferences::Save());
  // Saving replaces the file, so the damaged text has to be kept unchanged under another name.
  EXPECT_EQ(ReadFile(Folder / "data/preferences.damaged.json"), damaged);
}

TEST_F(ApplicationTest, PauseNotifiesOnceAndSavesPreferences) {
  SceneObject::Create("listener").AddComponent<Listener>();
  Preferences::SetInt("level", 3);
  // Pausing twice must notify once. Nothing here calls Save, so the level found after the restart
  // was written by the pause.
  for (bool isPaused : {true, true}) Application::SetPaused(isPaused);
  Restart();
  EXPECT_EQ(Preferences::GetInt("level"), 3);
  Application::SetPaused(false);
  EXPECT_EQ(applicationTrace, "paused resumed ");
}

TEST_F(ApplicationTest, PreferencesPersistWithTheirTypes) {
  Preferences::SetInt("int", -5);
  // A whole number must still come back as a float.
  Preferences::SetFloat("whole", 2);
  Preferences::SetFloat("tiny", 1e-20f);
  Preferences::SetText("text", "5");
  Preferences::SetText("gone", "x");
  Preferences::Delete("gone");
  EXPECT_TRUE(Preferences::Save());
  Restart();
  EXPECT_EQ(Preferences::GetInt("int"), -5);
  EXPECT_EQ(Preferences::GetFloat("whole"), 2);
  EXPECT_EQ(Preferences::GetFloat("tiny"), 1e-20f);
  EXPECT_EQ(Preferences::GetText("text"), "5");
  // The text "5" is not converted to a number; the caller gets its fallback instead.
  EXPECT_EQ(Preferences::GetInt("text", 7), 7) << "wrong type";
  EXPECT_FALSE(Preferences::Has("gone"));
}

TEST_F(ApplicationTest, AFailedSaveKeepsTheOldFileAndLogsAnError) {
  Preferences::SetInt("level", 1);
  EXPECT_TRUE(Preferences::Save());
  // Saving writes to this name first, and a file cannot be opened where a folder stands. The old
  // file is not touched, so the restart finds 1 and not 2.
  fs::create_directory(Folder / "data/preferences.json.new");  // makes the write fail, even for root
  Preferences::SetInt("level", 2);
  EXPECT_FALSE(Preferences::Save());
  EXPECT_NE(Written.find("preferences: "), std::string::npos);
  Restart();
  EXPECT_EQ(Preferences::GetInt("level"), 1);
}

TEST_F(ApplicationTest, ResourcesKeepDefaultsAndAreCached) {
  Write("content/settings/Test/Connection.json", R"({"port": "high", "host": "example"})");
  const auto settings = Resources::Load<TestSettings>("Test/Connection");
  ASSERT_TRUE(settings);
  EXPECT_EQ(settings->Host, "example");
  // The text "high" does not fit an integer, so the member keeps its default while the host is
  // still read.
  EXPECT_EQ(settings->Port, 80) << "unreadable";
  EXPECT_NE(Written.find("Connection.json: "), std::string::npos);
  // The same pointer comes back, so the file was not read into a second object.
  EXPECT_EQ(Resources::Load<TestSettings>("Test/Connection"), settings);
  EXPECT_EQ(Resources::Load<TestSettings>("Test/Missing"), nullptr);
}

TEST_F(ApplicationTest, ReadsDeviceFacts) {
  const DeviceFacts& facts = DeviceFacts::Get();
  EXPECT_EQ(facts.UniqueId.size(), 32u);
  EXPECT_GT(facts.MemoryMegabytes, 100);
  EXPECT_FALSE(facts.OperatingSystem.empty());
}

}  // namespace Engine
