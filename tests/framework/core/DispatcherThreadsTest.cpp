/*
 * Tests how actions from other threads reach the main thread, which runs them when the test ticks
 * the services. Covered are their order, callers that block, quitting and actions that throw.
 */
#include <thread>

#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

using DispatcherThreads = CoreTest;

TEST_F(DispatcherThreads, PreservesEachThreadsOrder) {
  constexpr int count = 1000;
  // The inner lists are filled and read only on the main thread, so they need no lock.
  std::vector<std::vector<int>> received(4);
  std::vector<std::jthread> senders;
  for (auto& list : received) {
    senders.emplace_back([&] {
      for (int i = 0; i < count; ++i) Core->Dispatcher->TryExecuteOnMainThreadAsync([&list, i] { list.push_back(i); });
    });
  }
  while (!std::ranges::all_of(received, [](const auto& list) { return list.size() == count; })) Core->Tick();
  for (const auto& list : received) EXPECT_TRUE(std::ranges::is_sorted(list));
}

TEST_F(DispatcherThreads, BlocksTheCallerUntilTheActionHasRun) {
  std::atomic<bool> isDone{false};
  // Plain variables suffice: the caller writes them before it sets the atomic flag, and the test
  // reads them after it has seen the flag.
  bool isOnMainThread = false, isAccepted = false;
  std::jthread caller([&] {
    isAccepted = Core->Dispatcher->TryExecuteOnMainThread(
        [&] { isOnMainThread = Core->MainThreadChecker->AmIOnTheMainThread(); });
    isDone = true;
  });
  while (!isDone) Core->Tick();
  EXPECT_TRUE(isAccepted);
  EXPECT_TRUE(isOnMainThread);
}

TEST_F(DispatcherThreads, ReleasesBlockedCallersOnQuit) {
  std::atomic<int> accepted{0}, run{0};
  std::vector<std::jthread> callers;
  for (int i = 0; i < 8; ++i) {
    callers.emplace_back([&] {
      // Each caller repeats until it is refused. The exception surfaces in Tick on the main
      // thread, and the caller still counts its action as accepted.
      while (Core->Dispatcher->TryExecuteOnMainThread([&] {
        ++run;
        throw std::runtime_error("one bad action");
      })) {
        ++accepted;
      }
    });
  }
  while (run == 0) EXPECT_THROW(while (true) Core->Tick(), std::runtime_error);
  Application->Quit();
  // Joins the threads, so this would hang if quitting left a caller blocked.
  callers.clear();
  EXPECT_EQ(accepted, run);
  EXPECT_FALSE(Core->Dispatcher->TryExecuteOnMainThreadAsync([] {}));
  // On the main thread itself the blocking call still runs its action after the quit.
  EXPECT_TRUE(Core->Dispatcher->TryExecuteOnMainThread([&] { run = 0; }));
  EXPECT_EQ(run, 0);
}

TEST_F(DispatcherThreads, RunsRemainingActionsOnTheTickAfterAnException) {
  std::string ran;
  auto queue = [&](std::function<void()> action) { Core->Dispatcher->TryExecuteOnMainThreadAsync(std::move(action)); };
  queue([&] {
    ran += "1";
    // Queued while the tick runs, so it lands behind "3".
    queue([&] { ran += "4"; });
  });
  queue([&] { throw std::runtime_error("2"); });
  queue([&] { ran += "3"; });
  queue(nullptr);
  // The second action ends this tick early. The next one goes on with "3", gets past the null
  // action and reaches "4".
  EXPECT_THROW(Core->Tick(), std::runtime_error);
  EXPECT_EQ(ran, "1");
  Core->Tick();
  EXPECT_EQ(ran, "134");
}

}  // namespace
}  // namespace Halvik
