/*
 * Checks the thread pool from the start of an action to its end: reuse of threads, waiting and
 * resuming, closing, shutdown, and reports on running time. Actions run on real threads, so the
 * tests synchronize through promises, LastDebugInfo() and WaitUntilIdle() rather than sleeping.
 * Where time itself is measured, a manually stepped clock replaces the real one. Tests with a pool
 * of their own finish with End(), because the actions refer to local variables.
 */
#include <future>
#include <thread>

#include "framework/core/threads/Dispatcher.h"
#include "framework/core/threads/ThreadPool.h"
#include "framework/core/threads/ThreadPoolMonitor.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

// The pool's destructor waits only briefly, but its actions use the test's variables.
void End(ThreadPool& pool) {
  pool.Shutdown();
  EXPECT_TRUE(pool.WaitForEnd(std::chrono::minutes(5)));
}

class ThreadPoolThreads : public CoreTest {
 protected:
  std::shared_ptr<IThreadRun> Start(BackgroundAction action, std::string_view name = "test") {
    return Core->BackgroundWorker->TryExecuteOnBackgroundThread(std::move(action), name);
  }
  // Only the second list is counted; the free threads are fetched because the call fills both.
  std::size_t CountInUse() {
    IThreadPoolInfo::Threads free, inUse;
    Core->ThreadPoolInfo->GetThreadsInfo(free, inUse);
    return inUse.size();
  }
  // The log writer's thread stays in use.
  void WaitUntilIdle() {
    while (CountInUse() > 1) std::this_thread::yield();
  }
};

TEST_F(ThreadPoolThreads, ReusesFreeThreadsAndCreatesOthersOnDemand) {
  // The wait keeps this thread busy, so the second action needs a new thread, which gets the next
  // number.
  const auto first = Start([](IDispatcher&, IThreadRun& run) { run.Wait("long"); });
  const auto second = Start([](IDispatcher&, IThreadRun&) {});
  EXPECT_EQ(first->ThreadNumber() + 1, second->ThreadNumber());
  first->Resume();
  WaitUntilIdle();
  const auto third = Start([](IDispatcher&, IThreadRun&) {});
  // Either of the two free threads may be taken, so the test only rules out a new one, which would
  // have a higher number.
  EXPECT_LE(third->ThreadNumber(), second->ThreadNumber());
  WaitUntilIdle();
  EXPECT_TRUE(
      Core->ThreadPoolInfo->GetThreadInfo(third->ThreadNumber())->CurrentActionName().starts_with("(finished) "));
}

TEST_F(ThreadPoolThreads, CloseThreadEndsTheActionOfThatThreadOnly) {
  ThreadPool pool(Core->Logger, Core->TimestampGenerator, false);
  std::promise<void> isClosed;
  std::atomic<bool> hasOtherEnded{false};
  const auto start = [&](BackgroundAction action) {
    return pool.ExecuteActionInBackground(Core->Dispatcher, std::move(action), "test", 0, false);
  };
  const auto closed = start([&](IDispatcher&, IThreadRun& run) {
    // Wait() returns false when the thread is closed, and true after a resume.
    EXPECT_FALSE(run.Wait("to be closed"));
    isClosed.set_value();
  });
  start([&](IDispatcher&, IThreadRun& run) {
    run.Wait("for the end");
    hasOtherEnded = true;
  });
  pool.CloseThread(closed->ThreadNumber());
  // Waits until the closed action has really ended; only then does it mean something that the
  // other is still waiting.
  isClosed.get_future().get();
  EXPECT_FALSE(hasOtherEnded);
  End(pool);
}

TEST_F(ThreadPoolThreads, WaitBlocksUntilResumeOrShutdown) {
  std::promise<std::vector<bool>> answers;
  const auto run = Start([&](IDispatcher&, IThreadRun& self) {
    std::vector<bool> got = {self.Wait(0), self.Wait(1)};
    // A resume that comes before the wait is remembered, so the next Wait() returns true at once.
    self.Resume("early");
    got.push_back(self.Wait());
    got.push_back(self.Wait("for the end"));
    got.push_back(self.Wait(1'000'000));
    answers.set_value(got);
  });
  while (run->LastDebugInfo() != "Wait() : for the end") std::this_thread::yield();
  // The loop above makes sure the action has reached its fourth wait. That wait then returns
  // false, and so does the fifth, without waiting out its long timeout; the two short timeouts at
  // the start count as true.
  run->Shutdown();
  EXPECT_EQ(answers.get_future().get(), (std::vector<bool>{true, true, true, false, false}));

  // A thread that was shut down during an action is not reused.
  WaitUntilIdle();
  EXPECT_NE(Start([](IDispatcher&, IThreadRun&) {})->ThreadNumber(), run->ThreadNumber());
}

TEST_F(ThreadPoolThreads, AStaleHandleDoesNotAffectTheNextAction) {
  const auto finished = Start([](IDispatcher&, IThreadRun&) {});
  WaitUntilIdle();
  std::promise<bool> answer;
  const auto next = Start([&](IDispatcher&, IThreadRun& run) { answer.set_value(run.Wait("for work")); });
  // The rest proves something only if both actions ran on the same thread, so the test stops here
  // otherwise.
  ASSERT_EQ(finished->ThreadNumber(), next->ThreadNumber());
  finished->NetworkRequestWait();
  // The handle belongs to the finished action. If it still reached the thread, the wait of the
  // next action would return false.
  finished->Shutdown();
  next->Resume();
  WaitUntilIdle();
  EXPECT_TRUE(answer.get_future().get());
}

TEST_F(ThreadPoolThreads, LogsActionExceptionsInTheNextFrame) {
  Start([](IDispatcher&, IThreadRun&) { throw std::runtime_error("broken"); });
  WaitUntilIdle();
  // The exception is held back until the next tick, so nothing is logged yet although the action
  // has ended.
  EXPECT_EQ(Logged(), "");
  Core->Tick();
  EXPECT_EQ(Logged(), "EXCEPTION INFO: Exception in background thread\n[EXCEPTION] std.runtime_error: broken\n");
}

TEST_F(ThreadPoolThreads, ShutdownTimesOutIfAnActionIgnoresIt) {
  // Shared with the action, which keeps both promises alive for as long as it runs.
  auto release = std::make_shared<std::promise<void>>();
  auto end = std::make_shared<std::promise<void>>();
  Start([release, end](IDispatcher&, IThreadRun&) {
    release->get_future().wait();
    end->set_value();
  });
  Start([](IDispatcher&, IThreadRun& run) { run.Wait("heeds it"); });
  const auto start = std::chrono::steady_clock::now();
  Application->Quit();
  // After the application has quit, new actions are refused with null.
  EXPECT_EQ(Start([](IDispatcher&, IThreadRun&) {}), nullptr);
  // The first action waits on a promise, not on its run, so it cannot notice the shutdown. The
  // call gives up and returns false.
  EXPECT_FALSE(Core->Shutdown());
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(5));

  // The action outlives the services; everything it uses must stay valid.
  Core.reset();
  Services::SetServiceLocator(nullptr);
  release->set_value();
  end->get_future().wait();
}

TEST_F(ThreadPoolThreads, ReportsActionsThatRunTooLong) {
  std::promise<void> isBusy, release;
  // The pool gets the stepped clock, so running time passes only when the test says so. Being a
  // second pool beside the core's, it triggers the warning checked below.
  const auto pool = std::make_shared<ThreadPool>(Core->Logger, Clock, false);
  ThreadPoolMonitor monitor(Core->Logger, Application, pool, std::chrono::hours(1));  // checked manually
  EXPECT_EQ(Logged(), "[WARNING] one or more thread pools already exists, do you really need it?\n");
  const auto run = pool->ExecuteActionInBackground(
      Core->Dispatcher,
      [&](IDispatcher&, IThreadRun& self) {
        self.Wait("first");
        isBusy.set_value();
        release.get_future().wait();
      },
      "counting", 0, false);
  while (run->LastDebugInfo() != "Wait() : first") std::this_thread::yield();
  // Time spent in Wait() does not count as running, so even a minute gives no report.
  Clock->Step(60);
  monitor.Check();
  EXPECT_EQ(Logged(), "");

  run->Resume("go");
  // The action must be running again before the clock moves on, or the step could still count as
  // waiting.
  isBusy.get_future().wait();
  Clock->Step(4.999);
  monitor.Check();
  EXPECT_EQ(Logged(), "");
  // 4.999 + 0.001 reaches 5000 ms exactly, and that is already enough for a report.
  Clock->Step(0.001);
  monitor.Check();
  EXPECT_EQ(Logged(),
            "ERROR INFO: Resume() : go\n"
            "[ERROR] [THREAD_POOL_MONITOR] thread name: \"counting\" is running for over 5000 [ms]\n");
  Application->NotifyApplicationPaused(true);
  // The action is still running past the limit, but nothing is logged once the application is
  // paused.
  monitor.Check();
  EXPECT_EQ(Logged(), "");
  release.set_value();
  End(*pool);
}

TEST(ThreadPoolReportThreads, ReportsRecentThreadActivity) {
  std::promise<void> isStarted, release;
  auto clock = std::make_shared<SteppedClock>();
  ThreadPool pool(LoggerFor("TEST"), clock, true);
  const auto run = pool.ExecuteActionInBackground(
      std::make_shared<Dispatcher>(nullptr),
      [&](IDispatcher&, IThreadRun&) {
        isStarted.set_value();
        release.get_future().wait();
      },
      "counting", 0, false);
  isStarted.get_future().wait();
  clock->Step(2.5);
  // The action has run for 2.5 s, shown in full as 2500 ms. The total covers only the last 2 s and
  // so stops at 2000 ms.
  EXPECT_EQ(pool.GetThreadInfoDebugData(2),
            "THREADS INFO\n* total in last 2 [s])\n\nRUNNING count: 1\n\ncounting\n"
            "    currently running : 2500 [ms]\n    total idle        : 0 [ms]\n    total running     : 2000 [ms]\n"
            "\nFREE count: 0\n\n");
  release.set_value();
  End(pool);
}

}  // namespace
}  // namespace Halvik
