/*
 * Drives one system thread through a loop of waiting for an action, running it and waiting again.
 * Setup creates a new ThreadRun and, on first use, the system thread; Start hands over the action,
 * which calls Finish as it ends. _lock covers the action, the run and the life cycle, while
 * _timeLock covers status and times, so a run can report a status while it holds its own lock.
 */
#include "framework/core/threads/ThreadPoolThread.h"

#include <pthread.h>

#include "engine/base/Format.h"

namespace Halvik {

// The last reference may be the one held by the system thread, which cannot join itself.
// Destroying a joinable std::thread would end the process, hence the detach.
ThreadPoolThread::~ThreadPoolThread() {
  Detach();
}

std::shared_ptr<ThreadRun> ThreadPoolThread::Setup(std::string_view name, std::int32_t maxDurationMs,
                                                   bool canBeClosedOnTimesUp) {
  _maxDurationMs = maxDurationMs;
  _canBeClosedOnTimesUp = canBeClosedOnTimesUp;
  std::scoped_lock guard(_lock);
  if (_state == ThreadState::Unstarted) {
    _checkDuration = true;
    _state = ThreadState::Running;
    // The object must be owned by a shared_ptr. The new thread needs _lock before it looks for an
    // action, so it waits until Setup is done.
    _thread = std::thread([self = shared_from_this()] { self->ThreadMethod(); });
    // The system limits thread names to 15 characters.
    pthread_setname_np(_thread.native_handle(), Format("Pool #{0}", _number).c_str());
  }
  _actionName = name.empty() ? "unnamed action" : name;
  _run = std::make_shared<ThreadRun>(this, _number);
  // The pool may have shut this thread down after choosing it; the new run must then know.
  if (_isShutdown) _run->Shutdown();
  return _run;
}

void ThreadPoolThread::Start(std::function<void()> action) {
  {
    std::scoped_lock guard(_lock);
    _action = std::move(action);
  }
  _changed.notify_one();  // outside the lock, or the woken thread would block on it at once
}

void ThreadPoolThread::Finish() {
  _maxDurationMs = 0;
  std::shared_ptr<ThreadRun> run = CurrentRun();
  // Detached first, so a handle kept by someone else can no longer change this thread's status.
  run->Finish();
  std::scoped_lock guard(_lock);
  _actionName = "(finished) " + _actionName;
  // Shutting down a run through its handle also retires the thread.
  if (run->IsShutdown()) _isShutdown = true;
}

void ThreadPoolThread::ThreadMethod() {
  // A batch thread has the usual share of the processor, but does not take it from the main thread when it wakes.
  const sched_param none{};
  pthread_setschedparam(pthread_self(), SCHED_BATCH, &none);
  std::unique_lock guard(_lock);
  while (true) {
    SetState(ThreadStatus::Waiting);
    // The condition also catches an action that was stored before this wait began.
    _changed.wait(guard, [this] { return _action || _isShutdown; });
    // A started action runs even after shutdown, because its owner relies on it completing.
    auto action = std::exchange(_action, nullptr);
    // Woken without an action, so the thread was shut down.
    if (!action) break;
    guard.unlock();
    SetState(ThreadStatus::Running);
    action();
    // Destroys the captures while unlocked, since their destructors may run arbitrary code.
    action = nullptr;
    guard.lock();
  }
  _state = ThreadState::Stopped;
}

void ThreadPoolThread::Shutdown() {
  std::shared_ptr<ThreadRun> run;
  {
    std::scoped_lock guard(_lock);
    _isShutdown = true;
    run = _run;
    _changed.notify_one();
  }
  // Called without _lock, because stop callbacks run inside this call and may query this thread.
  if (run) run->Shutdown();
}

// Does not wait for a running action, which matters as the pool calls it under its lock. Stopped
// is set as the loop's last step, so the join is short.
bool ThreadPoolThread::TryJoin() {
  if (State() != ThreadState::Stopped) return false;
  if (_thread.joinable()) _thread.join();
  return true;
}

void ThreadPoolThread::Detach() {
  if (_thread.joinable()) _thread.detach();
}

std::shared_ptr<ThreadRun> ThreadPoolThread::CurrentRun() const {
  std::scoped_lock guard(_lock);
  return _run;
}
std::string ThreadPoolThread::CurrentActionName() const {
  std::scoped_lock guard(_lock);
  return _actionName;
}
ThreadState ThreadPoolThread::State() const {
  std::scoped_lock guard(_lock);
  return _state;
}
bool ThreadPoolThread::IsShutdown() const {
  std::scoped_lock guard(_lock);
  // A thread that has not started yet also counts as shut down.
  return _isShutdown || _state != ThreadState::Running;
}
std::string ThreadPoolThread::ThreadName() const {
  return State() == ThreadState::Unstarted ? "null" : Format("Tarnwick Thread Pool thread #{0}", _number);
}
std::string ThreadPoolThread::LastDebugInfo() const {
  auto run = CurrentRun();
  return run ? run->LastDebugInfo() : std::string();
}
bool ThreadPoolThread::IsWaitingForNetwork() const {
  auto run = CurrentRun();
  return run && run->IsWaitingForNetwork();
}

ThreadStatus ThreadPoolThread::Status() const {
  std::scoped_lock guard(_timeLock);
  return _status;
}
double ThreadPoolThread::RunningTimeMilliseconds() const {
  std::scoped_lock guard(_timeLock);
  // Running since 1000 and asked at 1250, this gives 250; while waiting it gives 0.
  return _runningSince ? _clock->GetMillisecondsFromStartupDouble() - *_runningSince : 0;
}
std::vector<ThreadStatusChange> ThreadPoolThread::StatusChangeHistory() const {
  std::scoped_lock guard(_timeLock);
  return _history;
}

void ThreadPoolThread::SetState(ThreadStatus threadStatus) {
  std::scoped_lock guard(_timeLock);
  const double now = _clock->GetMillisecondsFromStartupDouble();
  _status = threadStatus;
  _runningSince = threadStatus == ThreadStatus::Running ? std::optional(now) : std::nullopt;
  if (_storeStatusChange) _history.push_back({now, threadStatus});
}

}  // namespace Halvik
