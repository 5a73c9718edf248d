/*
 * Tests how errors become crash events when logging, reporting and freeze detection run on
 * different threads. Reporting forwards entries from a locator's logger to the error logger, and
 * RecordingCrashService passes each captured event through BeforeSend and keeps the accepted ones.
 * Tests occupy the main thread and block in WaitFor until enough events have arrived. A locator is
 * shut down while the objects used by its reporting still exist.
 */
#include <csignal>
#include <thread>

#include "engine/base/Format.h"
#include "framework/core/engine/EngineLogsConnector.h"
#include "framework/diagnostics/errors/AnrDetector.h"
#include "framework/diagnostics/errors/CrashReportErrorLogger.h"
#include "framework/diagnostics/errors/FreezeDetector.h"
#include "tests/framework/core/engine/SceneCoreFixture.h"

namespace Halvik::ErrorLogger {

namespace {

class RecordingCrashService : public ICrashService {
 public:
  void Initialize(CrashServiceOptions options) override { _options = std::move(options); }
  void Capture(CrashEvent event) override {
    // Runs before anything is stored, so a hook that throws loses the event.
    if (OnCapture) OnCapture();
    if (!_options.BeforeSend(event)) return;
    // Locked only after BeforeSend, so the filter never runs while the lock is held.
    const std::scoped_lock lock(_lock);
    _events.push_back(std::move(event));
  }
  void Close() override {}

  std::vector<CrashEvent> WaitFor(std::size_t count) {
    // The sleep is the loop's step, so the lock is released before each pause and Capture can get
    // in. The events are returned as a copy.
    for (;; std::this_thread::sleep_for(std::chrono::milliseconds(5))) {
      const std::scoped_lock lock(_lock);
      if (_events.size() >= count) return _events;
    }
  }

  std::function<void()> OnCapture;

 private:
  CrashServiceOptions _options;
  std::mutex _lock;
  std::vector<CrashEvent> _events;
};

// Reports what is logged through one service locator.
struct Reporting : Tracked {
  Reporting(ServiceLocator& core, const ErrorLoggerSettings& settings)
      : Logs(std::make_shared<LogsReader>(core, settings.ErrorLogMaxSizeBytes)) {
    // The order matters: the service is registered before the error logger is created, and entries
    // are forwarded only once Logger is set, because Forward uses it unchecked.
    core.AddService<ICrashService>(Service);
    Logger = CrashReportErrorLogger::Create(
        core, {std::make_shared<VerificationUtils>(core.Logger, settings), Logs, [] { return "1001"; }});
    core.Logger->LogAdded.Subscribe(this, &Reporting::Forward);
  }
  void Forward(LogData& entry) {
    // Info lines cause no event of their own, but they can appear in the log text attached to one.
    if (entry.Priority > Priority::Info) Logger->SaveIssue(entry);
  }

  std::shared_ptr<RecordingCrashService> Service = std::make_shared<RecordingCrashService>();
  std::shared_ptr<LogsReader> Logs;
  std::shared_ptr<CrashReportErrorLogger> Logger;
};

class ErrorReportingThreads : public SceneCoreTest {
 protected:
  ~ErrorReportingThreads() override {
    // Shut down here, because the reporting member is destroyed only after this body has run.
    Core->Shutdown();
    // The delay is static, so a shorter one would carry over into later tests.
    FreezeDetector::SetDelay(5000);
  }
  // Reads the settings at the time of the call, so tests must change them first.
  Reporting& Start() { return _reporting.emplace(*Core, Settings); }

  ErrorLoggerSettings Settings;

 private:
  std::optional<Reporting> _reporting;
};

TEST_F(ErrorReportingThreads, MessagesThatDifferOnlyInDetailsAreOneError) {
  // The first expression is malformed and must not stop the second from working. That one runs
  // three times, so the eight letters in "baaaaaaaad" shrink to 4, 2 and 1, which gives "bad".
  Settings.ClearRegexes = {{"(", "never"}, {"aa", "a", 3}};
  const std::pair<const char*, const char*> pairs[] = {
      {"[12.5] [81] [-3] [ERROR] failed\n", "[0,1] [99] [4] [WARNING] failed"},
      {"index 3", "index 77"},
      {"in m__first", "in m__second"},
      {"FileNotFoundException: Could not find file a/one.bundle",
       "FileNotFoundException: Could not find file a/two.bundle"},
      {"baaaaaaaad", "bad"}};
  VerificationUtils rules(Core->Logger, Settings);
  for (const auto& [first, second] : pairs) {
    EXPECT_TRUE(rules.ShouldSendMessage(first)) << first;
    EXPECT_FALSE(rules.ShouldSendMessage(second)) << second;
  }
  EXPECT_EQ(rules.ClearMessage(pairs[0].first), "failed");
  // Here the bundle names make two different errors, unlike in the file-not-found pair above.
  EXPECT_TRUE(rules.ShouldSendMessage("open one.bundle"));
  EXPECT_TRUE(rules.ShouldSendMessage("open two.bundle"));
}

TEST_F(ErrorReportingThreads, TheServersIgnoredTextsReplaceTheDefaults) {
  VerificationUtils rules(Core->Logger, Settings);
  // An empty list keeps the defaults; only a list with entries replaces them.
  rules.SetIgnoredErrors({});
  EXPECT_TRUE(rules.IsErrorNeglected("send: Network is unreachable"));
  EXPECT_FALSE(rules.IsErrorNeglected("Authentication failed - wrong account"));
  // The empty entry must be skipped: every message contains an empty text, so it would silence all
  // errors.
  rules.SetIgnoredErrors({"", "timed out"});
  EXPECT_FALSE(rules.IsErrorNeglected("send: Network is unreachable"));
  EXPECT_TRUE(rules.IsErrorNeglected("it timed out"));
  EXPECT_TRUE(rules.IsErrorNeglected(""));
}

TEST_F(ErrorReportingThreads, ALoggedErrorBecomesOneCompleteEvent) {
  Settings.AddNumbersAsTags = true;
  Reporting& reporting = Start();
  reporting.Logger->SetUserData("guild", "7");
  Core->Logger->Info("opening the shop");
  Core->Logger->Error("status 404 after 12 tries");
  // Differs from the line before only in its numbers, so it must not become a second event.
  Core->Logger->Error("status 500 after 13 tries");
  // Shutting down before reading makes the number of events final.
  Core->Shutdown();
  const std::vector<CrashEvent> events = reporting.Service->WaitFor(1);
  ASSERT_EQ(events.size(), 1u);
  EXPECT_EQ(events[0].Message, "status 404 after 12 tries");
  EXPECT_EQ(events[0].Level, CrashEventLevel::Error);
  EXPECT_EQ(events[0].UserId, "1001");
  EXPECT_EQ(events[0].Fingerprint.at(0).size(), 32u);
  EXPECT_NE(events[0].Extra.at("logs").find("opening the shop"), std::string::npos);
  const std::map<std::string, std::string> tags = {
      {"guild", "7"}, {"halvik_converted", "true"}, {"num_0", "404"}, {"num_1", "12"}};
  EXPECT_EQ(events[0].Tags, tags);
}

TEST_F(ErrorReportingThreads, TheServicesOwnEventsGoThroughTheSameRules) {
  Reporting& reporting = Start();
  // Takes the event by value, so that temporaries can be passed and BeforeSend still gets a named
  // object.
  const auto passes = [&](CrashEvent event) { return reporting.Logger->BeforeSend(event); };
  const auto exception = std::make_exception_ptr(std::runtime_error("out of dice"));
  EXPECT_FALSE(passes({}));
  EXPECT_FALSE(passes({.Message = "hello", .Level = CrashEventLevel::Info}));
  EXPECT_FALSE(passes({.Exception = std::make_exception_ptr(LoggedException(exception))}));
  EXPECT_TRUE(passes({.Exception = exception}));
  // The same exception passed one line earlier, so now it is a repeat.
  EXPECT_FALSE(passes({.Exception = exception}));
  reporting.Logger->ShutDown();
  EXPECT_FALSE(passes({.Message = "late"}));
  EXPECT_TRUE(reporting.Logger->IsErrorNeglected("late"));
}

TEST_F(ErrorReportingThreads, AFailingServiceAndAHugeLineCauseNoFurtherReports) {
  // Repeats are let through, so only the guard against errors logged during a capture can keep the
  // count at 2.
  Settings.LogSameErrorsInSingleSessionV2 = true;
  Reporting& reporting = Start();
  std::atomic<int> captures = 0;
  // Each capture logs an error itself, and the first also throws. That event is never stored, so
  // the huge line below becomes events[0].
  reporting.Service->OnCapture = [&] {
    Core->Logger->Error("the service cannot write");
    if (++captures == 1) throw std::runtime_error("the service is broken");
  };
  Core->Logger->Error("first");
  while (captures == 0) std::this_thread::yield();
  // Combines a byte that is not valid UTF-8 with over a million characters. The message is kept in
  // full, while the attached log is limited.
  Core->Logger->Error("FileNotFoundException: Could not find file \xff m_" + std::string(1 << 20, 'x'));
  const std::vector<CrashEvent> events = reporting.Service->WaitFor(1);
  Core->Shutdown();
  EXPECT_EQ(captures, 2);
  EXPECT_GT(events[0].Message.size(), 1u << 20);
  EXPECT_LE(events[0].Extra.at("logs").size(), 16384u);
}

TEST_F(ErrorReportingThreads, ABlockedMainThreadIsReportedOncePerFreeze) {
  Reporting& reporting = Start();
  FreezeDetector::SetDelay(1000);
  const auto detector = FreezeDetector::Create(*Core);
  // 70 taps and two panels make 72 entries. The oldest eight, taps 0 to 7, are gone, which leaves
  // 64.
  for (int tap = 0; tap < 70; ++tap) detector->TapInfo(Format("tap {0};", tap));
  for (const char* panel : {"Home", "Shop"}) {
    FreezeDetectorInfo info(panel, FreezeDetectorInfo::InfoType::PanelOpened);
    detector->OnEvent(info);
  }
  // Waiting here without a tick is itself the freeze that the detector reports.
  const CrashEvent event = reporting.Service->WaitFor(1)[0];
  EXPECT_EQ(event.Message, "main thread freeze Shop");
  const std::string& logs = event.Extra.at("logs");
  EXPECT_NE(logs.find("current panel: Shop\nprevious panel: Home"), std::string::npos) << logs;
  EXPECT_EQ(logs.find("tap 7;"), std::string::npos);
  EXPECT_NE(logs.find("tap 8;"), std::string::npos);

  FreezeDetectorInfo info("Chat", FreezeDetectorInfo::InfoType::PanelOpened);
  detector->OnEvent(info);
  // The tick ends the first freeze; blocking again in the next line starts a second one, which is
  // reported separately.
  Core->Tick();
  EXPECT_EQ(reporting.Service->WaitFor(2)[1].Message, "main thread freeze Chat");
}

TEST_F(ErrorReportingThreads, TheNextFrameRemovesTheMarkerOfAStall) {
  Reporting& reporting = Start();
  // The marker file is named after the clock's time, as the stall below shows, where a clock at 42
  // gives "halvik/anr/42".
  AnrDetector::Create(*Core, reporting.Logger, reporting.Logs);
  while (!Storage->FileExists("halvik/anr/1700000000")) std::this_thread::sleep_for(std::chrono::milliseconds(20));
  Core->Tick();
  EXPECT_FALSE(Storage->FileExists("halvik/anr/1700000000"));
}

// Blocks the main thread and kills the process once the stall has been noticed.
void StallUntilKilled(const std::string& folder) {
  const auto storage = std::make_shared<FileStorage>(folder);
  const auto core = ServiceLocator::Create({.FileStorage = storage, .Clock = std::make_shared<SteppedClock>(42)});
  Reporting reporting(*core, {});
  AnrDetector::Create(*core, reporting.Logger, reporting.Logs);
  core->Logger->Info("rolling for ever");
  while (!storage->FileExists("halvik/anr/42")) std::this_thread::sleep_for(std::chrono::milliseconds(20));
  // SIGKILL cannot be caught, so no destructor or shutdown runs and the marker stays on disk.
  std::raise(SIGKILL);
}

TEST(KilledProcessThreads, AStallThatEndsTheProcessIsReportedAtTheNextStart) {
  // The child process runs this test from the top and inherits the variable.
  std::optional<TemporaryFolder> temporary;
  // The parent finds no variable, creates the folder and exports its path; the child finds the
  // variable set and uses the same folder.
  if (std::getenv("STALL_TEST_FOLDER") == nullptr) setenv("STALL_TEST_FOLDER", temporary.emplace().Path().c_str(), 1);
  const std::string folder = std::getenv("STALL_TEST_FOLDER");
  // This style starts the test program anew for the child instead of only forking a process that
  // may have other threads.
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  EXPECT_EXIT(StallUntilKilled(folder), testing::KilledBySignal(SIGKILL), "");
  // Cleared so that a repeated run in this process makes a folder of its own.
  unsetenv("STALL_TEST_FOLDER");

  // A new locator on the same folder plays the next start of the program.
  const auto core = ServiceLocator::Create({.FileStorage = std::make_shared<FileStorage>(folder)});
  Reporting reporting(*core, {});
  AnrDetector::Create(*core, reporting.Logger, reporting.Logs);
  const CrashEvent event = reporting.Service->WaitFor(1)[0];
  EXPECT_EQ(event.Message, "Halvik ANR");
  EXPECT_NE(event.Extra.at("logs").find("rolling for ever"), std::string::npos);
  // The marker is removed once reported, so a later start does not report the stall again.
  EXPECT_FALSE(core->FileStorage->FileExists("halvik/anr/42"));
  // There is no fixture here to clean up, so the test shuts the locator down while reporting still
  // exists and then clears the global one.
  core->Shutdown();
  Services::SetServiceLocator(nullptr);
}

}  // namespace

}  // namespace Halvik::ErrorLogger
