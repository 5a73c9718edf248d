/*
 * Runs named actions on reusable threads and keeps the books on which thread is idle, busy or
 * ending. An action takes a thread from GetFreeThread, gets a run from Setup and is handed over by
 * Start; its last steps, on the pool thread, are Finish and ReturnThread. The lists live in a
 * shared State, so an action that outlasts the pool can still return its thread. State::Lock may
 * be held while a thread's own lock is taken, but threads are signaled to stop only after it is
 * released.
 */
#include "framework/core/threads/ThreadPool.h"

#include <algorithm>
#include <thread>

#include "engine/base/Format.h"
#include "engine/stepping/BackgroundWork.h"
#include "framework/core/threads/ThreadPoolThread.h"
#include "framework/core/util/FloatExtensions.h"

namespace Halvik {

namespace {
// Only compared, never dereferenced, so it may name any pool without keeping it alive.
std::atomic<const ThreadPool*> lastPool{nullptr};
}

// A thread is in at most one of Free and InUse. Lock guards the lists, the counter and the
// shutdown flag.
struct ThreadPool::State {
  using List = std::vector<std::shared_ptr<ThreadPoolThread>>;

  std::mutex Lock;
  List All;  // includes threads that are stopping
  List Free;
  List InUse;
  std::int32_t ThreadsCount = 0;
  bool IsShutdown = false;
  std::vector<std::exception_ptr> UnhandledExceptions;
  std::shared_ptr<ILogger> Logger;  // null once the pool is destroyed

  // Runs on the pool thread itself. The thread must still be in InUse, where GetFreeThread put it,
  // since the search result is used unchecked.
  void ReturnThread(ThreadPoolThread& thread) {
    std::unique_lock guard(Lock);
    auto at = std::ranges::find(InUse, &thread, &std::shared_ptr<ThreadPoolThread>::get);
    std::shared_ptr<ThreadPoolThread> returned = *at;
    InUse.erase(at);
    if (!returned->IsShutdown()) {
      Free.push_back(std::move(returned));
      return;
    }
    // Copied under the lock because the destructor clears Logger; the logging itself then needs no
    // lock.
    const std::shared_ptr<ILogger> logger = Logger;
    guard.unlock();
    if (logger) logger->Info("thread is shutdown, not adding to free");
  }
};

ThreadPool::ThreadPool(std::shared_ptr<ILogger> logger, std::shared_ptr<ITimestampGenerator> timestampGenerator,
                       bool storeStatusChange)
    : _timestampGenerator(std::move(timestampGenerator)),
      _storeStatusChange(storeStatusChange),
      _state(std::make_shared<State>()) {
  _state->Logger = std::move(logger);
  // A pool that has not been shut down yet triggers the warning.
  if (lastPool.exchange(this) != nullptr) {
    _state->Logger->Warning("one or more thread pools already exists, do you really need it?");
  }
}

ThreadPool::~ThreadPool() {
  Shutdown();
  WaitForEnd(std::chrono::milliseconds(500));
  std::scoped_lock guard(_state->Lock);
  // Threads that did not stop within 500 ms go on alone. InUse is not cleared, because their
  // actions still look themselves up there in ReturnThread.
  for (const auto& thread : _state->All) thread->Detach();
  _state->All.clear();
  _state->Free.clear();
  _state->Logger = nullptr;
}

std::shared_ptr<IThreadRun> ThreadPool::ExecuteActionInBackground(std::shared_ptr<IDispatcher> dispatcher,
                                                                  BackgroundAction action, std::string_view name,
                                                                  std::int32_t maxDurationMs,
                                                                  bool canBeClosedOnTimesUp) {
  if (!action) throw std::invalid_argument("action");
  // The action is checked before this call, so a rejected one never occupies a thread.
  std::shared_ptr<ThreadPoolThread> thread = GetFreeThread();
  if (!thread) return nullptr;
  std::shared_ptr<ThreadRun> run = thread->Setup(name, maxDurationMs, canBeClosedOnTimesUp);
  // The raw pointer is safe: the thread keeps itself alive while it runs.
  thread->Start(BackgroundWork::InTurn([state = _state, self = thread.get(), dispatcher = std::move(dispatcher),
                                        action = std::move(action), run]() mutable {
    try {
      action(*dispatcher, *run);
    } catch (...) {
      // An exception that left the thread function would end the process, and the thread would
      // never be returned. Tick logs it later.
      std::scoped_lock guard(state->Lock);
      state->UnhandledExceptions.push_back(std::current_exception());
    }
    action = nullptr;  // release the captures before the thread is reported as free
    // Must come before ReturnThread. Once the thread is in Free, another caller may set up a new
    // run on it, and a late Finish would cut off that run instead. Finish also passes the run's
    // shutdown on to the thread, which ReturnThread then checks.
    self->Finish();
    state->ReturnThread(*self);
  }));
  return run;
}

std::shared_ptr<ThreadPoolThread> ThreadPool::GetFreeThread() {
  std::scoped_lock guard(_state->Lock);
  if (_state->IsShutdown) return nullptr;
  std::shared_ptr<ThreadPoolThread> thread;
  // Takes the most recently returned thread first. Threads that were shut down while idle are
  // dropped here; All keeps them until they can be joined.
  while (!thread && !_state->Free.empty()) {
    thread = std::move(_state->Free.back());
    _state->Free.pop_back();
    if (thread->IsShutdown()) thread = nullptr;
  }
  if (!thread) {
    // Ended threads are collected only when a new one is needed. Numbers start at 1 and are not
    // reused.
    std::erase_if(_state->All, [](const auto& ended) { return ended->TryJoin(); });
    thread = std::make_shared<ThreadPoolThread>(++_state->ThreadsCount, _timestampGenerator, _storeStatusChange);
    _state->All.push_back(thread);
  }
  _state->InUse.push_back(thread);
  return thread;
}

void ThreadPool::Tick() {
  std::vector<std::exception_ptr> exceptions;
  {
    std::scoped_lock guard(_state->Lock);
    // Swapping empties the shared list in one step, so each exception is logged once and
    // background threads are not held up by the logger.
    exceptions.swap(_state->UnhandledExceptions);
  }
  for (const auto& exception : exceptions) _state->Logger->Exception(exception, {"Exception in background thread"});
}

void ThreadPool::Shutdown() {
  const ThreadPool* self = this;
  // Clears the pointer only if it still names this pool. With pools A and then B, shutting down A
  // leaves B registered.
  lastPool.compare_exchange_strong(self, nullptr);
  State::List all;
  {
    std::scoped_lock guard(_state->Lock);
    // Set under the same lock as the copy, so GetFreeThread cannot add a thread that the loop
    // below would miss.
    _state->IsShutdown = true;
    all = _state->All;
  }
  // Shutdown runs stop callbacks on the calling thread. They could call back into the pool, so its
  // lock must not be held here.
  for (const auto& thread : all) thread->Shutdown();
}

// Idle threads end only after Shutdown, so call that first; otherwise this waits for the full
// time. The list is checked before the clock, so a timeout of 0 still makes one pass.
bool ThreadPool::WaitForEnd(std::chrono::milliseconds atMost) {
  const auto end = std::chrono::steady_clock::now() + atMost;
  while (true) {
    {
      std::scoped_lock guard(_state->Lock);
      std::erase_if(_state->All, [](const auto& thread) { return thread->TryJoin(); });
      if (_state->All.empty()) return true;
    }
    if (std::chrono::steady_clock::now() >= end) return false;
    // Sleeps without the lock, which finishing actions need in ReturnThread.
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}

// Affects busy threads only; an idle or unknown number is ignored. The action must notice the
// signal itself, and its thread is not reused afterwards.
void ThreadPool::CloseThread(std::int32_t threadNumber) {
  State::List inUse;
  {
    std::scoped_lock guard(_state->Lock);
    inUse = _state->InUse;
  }
  for (const auto& thread : inUse) {
    if (thread->ThreadNumber() == threadNumber) thread->Shutdown();
  }
}

// Idle threads count as running too, while a thread that was told to stop does not, even if its
// action is still busy.
bool ThreadPool::IsRunning(bool includeNetworkThreads) const {
  std::scoped_lock guard(_state->Lock);
  return std::ranges::any_of(_state->All, [&](const auto& thread) {
    return !thread->IsShutdown() && (includeNetworkThreads || !thread->IsWaitingForNetwork());
  });
}

void ThreadPool::GetThreadsInfo(Threads& freeThreads, Threads& threadsInUse) const {
  std::scoped_lock guard(_state->Lock);
  // Reversed, so the thread that would be reused next comes first. Earlier contents of both lists
  // are replaced.
  freeThreads.assign(_state->Free.rbegin(), _state->Free.rend());
  threadsInUse.assign(_state->InUse.begin(), _state->InUse.end());
}

std::shared_ptr<IThreadPoolThreadInfo> ThreadPool::GetThreadInfo(std::int32_t threadNumber) const {
  Threads free, inUse;
  GetThreadsInfo(free, inUse);
  free.insert(free.end(), inUse.begin(), inUse.end());
  auto at = std::ranges::find(free, threadNumber, [](const auto& thread) { return thread->ThreadNumber(); });
  return at == free.end() ? nullptr : *at;
}

namespace {

std::string Milliseconds(double value) {
  return Round(value, 1) + " [ms]\n";
}

void AppendThreadsInfo(std::string& text, std::string_view title, const IThreadPoolInfo::Threads& threads, double start,
                       double now) {
  text += Format("{0} count: {1}\n\n", title, threads.size());
  for (const auto& thread : threads) {
    text += thread->CurrentActionName() + "\n";
    text += "    currently running : " + Milliseconds(thread->RunningTimeMilliseconds());
    const auto history = thread->StatusChangeHistory();
    if (history.empty()) {
      text += "    (no history data)\n";
      continue;
    }
    // Walks back from now; each entry's status lasts until the next newer entry, and the oldest
    // span is cut at start. With start 5000, now 10000 and entries Waiting 2000, Running 7000,
    // Waiting 9000, idle gets 1000 + 2000 and running gets 2000. Time before the first entry is
    // counted as neither.
    double idle = 0, running = 0, end = now;
    for (auto entry = history.rbegin(); entry != history.rend() && end > start; ++entry) {
      (entry->Status == ThreadStatus::Running ? running : idle) += end - std::max(entry->Timestamp, start);
      end = entry->Timestamp;
    }
    text += "    total idle        : " + Milliseconds(idle);
    text += "    total running     : " + Milliseconds(running);
  }
}

}  // namespace

std::string ThreadPool::GetThreadInfoDebugData(std::int32_t lastSeconds) const {
  Threads free, inUse;
  GetThreadsInfo(free, inUse);
  const double now = _timestampGenerator->GetMillisecondsFromStartupDouble();
  // Multiplying by a double avoids integer overflow: 3,000,000 seconds would be 3,000,000,000 ms,
  // more than 32 bits can hold.
  const double start = now - lastSeconds * 1000.0;
  std::string text = Format("THREADS INFO\n* total in last {0} [s])\n\n", lastSeconds);
  AppendThreadsInfo(text, "RUNNING", inUse, start, now);
  text += "\n";
  AppendThreadsInfo(text, "FREE", free, start, now);
  return text;
}

}  // namespace Halvik
