/*
 * Runs real threads and queued tasks one at a time on a clock that the test moves by hand. InTurn
 * wraps a thread's function so that it waits for its place in the queue, and RunAt sets the time,
 * runs what is due and returns the letters written meanwhile. Stepping must be on before work is
 * queued and off before the threads are joined.
 */
#include <thread>

#include <gtest/gtest.h>

#include "engine/stepping/BackgroundWork.h"
#include "engine/stepping/DeviceClock.h"

namespace Engine {
namespace {

using namespace std::chrono_literals;

class BackgroundWorkThreads : public testing::Test {
 protected:
  BackgroundWorkThreads() {
    DeviceClock::StepTo(0s);
    BackgroundWork::StartStepping();
  }
  ~BackgroundWorkThreads() override {
    // Stopping comes first because clearing the vector joins the threads, and one that still
    // waited for its turn would block the join.
    BackgroundWork::StopStepping();
    Threads.clear();
    DeviceClock::UseRealTime();
  }

  std::string RunAt(std::chrono::microseconds time) {
    DeviceClock::StepTo(time);
    BackgroundWork::RunReadyWork();
    EXPECT_FALSE(BackgroundWork::HasReadyWork());
    return std::exchange(Order, {});
  }

  std::string Order;  // needs no lock, as only one piece of work runs at a time
  std::mutex Lock;
  BackgroundCondition Condition;
  std::vector<std::jthread> Threads;
};

TEST_F(BackgroundWorkThreads, RunsWorkInTheOrderInWhichItWasQueued) {
  // The place in the queue is taken here and not when the thread starts: this function is handed
  // to a thread last and still runs first. "d" is posted while "a" runs, so it goes to the end.
  auto first = BackgroundWork::InTurn([this] {
    Order += "a";
    BackgroundWork::Post([this] { Order += "d"; });
  });
  BackgroundWork::Post([this] { Order += "b"; });
  BackgroundWork::Post([this] { Order += "late"; }, 1h);
  Threads.emplace_back(BackgroundWork::InTurn([this] { Order += "c"; }));
  Threads.emplace_back(std::move(first));
  // An arrival goes ahead of the work already queued.
  BackgroundWork::PostArrival([this] { Order += "!"; });
  EXPECT_EQ(Order, "");
  EXPECT_EQ(RunAt(0s), "!abcd");
  EXPECT_EQ(RunAt(59min), "");
  EXPECT_EQ(RunAt(1h), "late");
}

TEST_F(BackgroundWorkThreads, AnEndlessLoopSleepsOnTheSteppedClock) {
  bool isStopped = false;
  Threads.emplace_back(BackgroundWork::InTurn([&] {
    std::unique_lock guard(Lock);
    while (!Condition.Wait(guard, [&] { return isStopped; }, 1h)) Order += "tick";
    Order += "end";
  }));
  EXPECT_EQ(RunAt(0s), "");
  Condition.NotifyAll();  // does not restart the timeout
  EXPECT_EQ(RunAt(59min), "");
  EXPECT_EQ(RunAt(1h), "tick");
  isStopped = true;
  Condition.NotifyAll();
  EXPECT_EQ(RunAt(1h), "end");
}

TEST_F(BackgroundWorkThreads, StoppingReleasesWaitingThreads) {
  bool isStopped = false;
  std::atomic<int> ended = 0;
  Threads.emplace_back(BackgroundWork::InTurn([&] {
    std::unique_lock guard(Lock);
    ended += Condition.Wait(guard, [&] { return isStopped; });
  }));
  RunAt(0s);
  Threads.emplace_back(BackgroundWork::InTurn([&] { ++ended; }));
  // At this point one thread waits on the condition and the other for its turn. Both must finish
  // without further stepping.
  BackgroundWork::StopStepping();
  {
    // Threads now run freely, so the flag needs the lock that the waiting thread holds while it
    // checks.
    std::scoped_lock guard(Lock);
    isStopped = true;
    Condition.NotifyAll();
  }
  Threads.clear();
  EXPECT_EQ(ended, 2);
}

}  // namespace
}  // namespace Engine
