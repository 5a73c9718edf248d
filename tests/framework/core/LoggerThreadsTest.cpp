/*
 * Checks what the logger sends to the console and to the log file, and that no line is lost,
 * reordered within a thread or cut off by a shutdown. Console output is compared through Logged(),
 * which also empties what it returns; file output is read through FileText(). Some tests build
 * their own LogIo or Logger to replace the worker or leave out the services.
 */
#include <thread>

#include "framework/core/log/LogIo.h"
#include "framework/core/threads/ThreadRun.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

class LoggerThreads : public CoreTest {
 protected:
  // Shuts the core down first so that queued lines are in the file before it is read. Console
  // checks on the running core therefore belong before this call. "none" stands for a log that
  // could not be read.
  std::string FileText() {
    Core->Shutdown();
    return Core->LogReader->ReadCurrent().value_or("none");
  }
};

TEST_F(LoggerThreads, PrefixesEachLineWithTimesAndFrame) {
  // The clock starts at 1700000000, so the prefix becomes 3.5 elapsed seconds and the whole-second
  // timestamp 1700000003. The 120 ticks give the frame number.
  Clock->Step(3.5);
  for (int i = 0; i < 120; ++i) Core->Tick();
  Core->Logger->Info("a");
  // A line from another thread carries the frame with a minus sign, here -120. Joining at once
  // keeps it ahead of the next line.
  std::jthread([&] { Core->Logger->PrintMessage(Priority::Debug, "b\nc"); }).join();
  // The byte FF is not valid UTF-8 and comes out as "|".
  Core->Logger->PrintMessageToFileOnly(Priority::Trace, "wrong \xFF letter");
  const std::string text = FileText();
  for (const char* line :
       {"[0] [1700000000] [0] LOG 20", "\n[3.5] [1700000003] [120] a\n", "\n[3.5] [1700000003] [-120] [DEBUG] b\nc\n",
        "\n[3.5] [1700000003] [120] wrong | letter\n"}) {
    EXPECT_NE(text.find(line), std::string::npos) << line << "is not in:\n" << text;
  }
}

TEST_F(LoggerThreads, LogsDetailsBeforeTheMessage) {
  const auto error = std::make_exception_ptr(std::runtime_error("broken"));
  // Discards the startup output so that the comparison below starts clean.
  Logged();
  Core->Logger->GetWrapper("A")->GetWrapper("B")->Warning("w", {"p", "q"});
  // Neither the empty error nor the debug message shows up in the console text.
  Core->Logger->Error("");
  Core->Logger->Debug("d");
  Core->Logger->GetWrapper("A")->DebugWarning("dw", {"x"});
  Core->Logger->Exception(error);
  // The wrapped error was logged just before, so neither this nor the next call prints it again.
  Core->Logger->Exception(std::make_exception_ptr(LoggedException(error)));
  Core->Logger->PrintMessage(Priority::Exception, "LoggedException: look at inner exception");
  EXPECT_EQ(Logged(),
            "WARNING INFO: p\nWARNING INFO: q\n[WARNING] [A] [B] w\n"
            "DEBUG_WARNING INFO: x\ndw\n"
            "[EXCEPTION] std.runtime_error: broken\n");
  EXPECT_NE(FileText().find("Stacktrace:\n"), std::string::npos);
}

TEST_F(LoggerThreads, LoggerForWritesToTheCurrentServices) {
  const auto older = LoggerFor("OLD");
  older->Info("now");
  EXPECT_EQ(Logged(), "[OLD] now\n");
}

TEST_F(LoggerThreads, LosesNoLinesOnShutdown) {
  struct LateListener : Tracked {
    void OnQuit() { Services::Log()->Info("settings saved"); }
  } late;
  // The handler logs while the application quits, so its line arrives late but must still reach
  // the file, as must the one written after Shutdown().
  Application->AddOnApplicationQuit({&late, &LateListener::OnQuit});
  for (int i = 0; i < 500; ++i) Core->Logger->Info(std::to_string(i));
  Application->Quit();
  Core->Shutdown();
  Core->Logger->Info("last words");
  const std::string text = FileText();
  EXPECT_NE(text.find("] 499\n"), std::string::npos);
  EXPECT_NE(text.find("] settings saved\n"), std::string::npos);
  EXPECT_NE(text.find("] last words\n"), std::string::npos);
}

TEST_F(LoggerThreads, ReportsAFileOpenFailureOnce) {
  Core->Shutdown();
  Clock->Step(10);
  // The file name comes from the clock: 1700000000 + 10. A directory of that name makes opening
  // fail, and the hundred writes below must yield one message only.
  Storage->CreateDirectory("halvik/logs/1700000010.log");  // blocks the next log file
  Logged();
  LogIo blocked(Storage, Clock, nullptr);
  for (int i = 0; i < 100; ++i) blocked.Write("line\n");
  EXPECT_EQ(Logged(),
            "[EXCEPTION] std.system_error: " + (Folder / "halvik/logs/1700000010.log") + ": Is a directory\n");
}

TEST_F(LoggerThreads, CleanUpKeepsTheNewestFiles) {
  for (const char* name : {"100", "200", "300", "400", "500"}) {
    Storage->ReplaceFile(std::string("halvik/logs/") + name + ".log", {});
  }
  // The current log is not counted: there are five older files, so a limit of 4 deletes one, the
  // oldest, and a limit of 0 deletes the other four.
  EXPECT_EQ(Core->LogFilesCleaner->CleanUp(10), 0);
  EXPECT_EQ(Core->LogFilesCleaner->CleanUp(4), 1);
  EXPECT_FALSE(Storage->FileExists("halvik/logs/100.log"));
  EXPECT_EQ(Core->LogFilesCleaner->CleanUp(0), 4);
  Core->Shutdown();
  EXPECT_EQ(Core->LogReader->GetLogFilePaths(), std::vector<std::string>{"halvik/logs/1700000000.log"});
}

TEST_F(LoggerThreads, PreservesEachThreadsOrder) {
  std::vector<std::jthread> writers;
  for (char name : {'a', 'b', 'c', 'd'}) {
    writers.emplace_back([&, name] {
      for (int i = 1000; i < 1500; ++i) Core->Logger->Info(name + std::to_string(i));
    });
  }
  Core->LogReader->ReadCurrent();  // while the others write
  // Joins the writers, so every line has been handed over before FileText() shuts the core down.
  writers.clear();
  const std::string text = FileText();
  for (char name : {'a', 'b', 'c', 'd'}) {
    std::size_t at = 0;
    // Each search starts where the previous line was found, so a line out of order ends in npos
    // and stops the loop.
    for (int i = 1000; i < 1500 && at != text.npos; ++i) at = text.find("] " + (name + std::to_string(i)) + "\n", at);
    EXPECT_NE(at, text.npos) << name;
  }
}

TEST_F(LoggerThreads, LosesNoLinesWhileTheWriterIsDelayed) {
  struct LateWorker : IBackgroundWorker {
    const std::shared_ptr<IDispatcher>& Dispatcher() const override { return Services::Core()->Dispatcher; }
    std::shared_ptr<IThreadRun> TryExecuteOnBackgroundThread(BackgroundAction, std::string_view, std::int32_t,
                                                             bool) override {
      // Hands back a run but drops the action, so the writer never starts.
      return std::make_shared<ThreadRun>(nullptr, 1);
    }
  };
  Clock->Step(10);
  LogIo log(Storage, Clock, std::make_shared<LateWorker>());
  // Each write is one character, so the size counts them: 15'000 before the shutdown and one after
  // it.
  for (int i = 0; i < 15'000; ++i) log.Write("\n");
  log.Shutdown();
  log.Write("\n");
  EXPECT_EQ(log.ReadCurrent().value_or("").size(), 15'001u);
}

TEST_F(LoggerThreads, AllowsSubscribingWhileOtherThreadsLog) {
  struct Counter : Tracked {
    void Add() { ++Lines; }
    // Atomic because Add() runs on the writer's thread while the test thread reads the count at
    // the end.
    std::atomic<int> Lines{0};
  } staying, coming;
  Logger logger(nullptr, nullptr, nullptr, nullptr);
  logger.LogAdded.Subscribe(&staying, &Counter::Add);
  std::jthread writer([&] {
    for (int i = 0; i < 2000; ++i) logger.Info("line");
  });
  // Changes the handler list during the raises. How often this listener is called depends on
  // timing, so only the staying one is checked, for exactly 2000 calls.
  for (int i = 0; i < 2000; ++i) {
    logger.LogAdded.Subscribe(&coming, &Counter::Add);
    logger.LogAdded.Unsubscribe(&coming, &Counter::Add);
  }
  writer.join();
  EXPECT_EQ(staying.Lines, 2000);
}

}  // namespace
}  // namespace Halvik
