/*
 * Queues actions from other threads and runs them on the main thread. New actions gather in
 * _queued under the lock; TakeNext swaps them into _batch, which Tick and Shutdown work through
 * without holding the lock, so a running action can queue more.
 */
#include "framework/core/threads/Dispatcher.h"

#include "engine/base/MainThread.h"
#include "engine/stepping/BackgroundWork.h"

namespace Halvik {

Dispatcher::Dispatcher(const std::shared_ptr<IApplicationController>& applicationController) {
  MainThread::Claim();
  if (applicationController) applicationController->AddOnApplicationQuit({this, &Dispatcher::Shutdown});
}

Dispatcher::~Dispatcher() {
  Shutdown();
}

bool Dispatcher::AmIOnTheMainThread() const {
  return MainThread::IsCurrent();
}

bool Dispatcher::TryExecuteOnMainThreadAsync(std::function<void()> action) {
  std::scoped_lock guard(_lock);
  if (_isAppShuttingDown) return false;
  _queued.push_back(std::move(action));
  return true;
}

bool Dispatcher::TryExecuteOnMainThread(std::function<void()> action) {
  // Run in place, because waiting here for the queue would block the very thread that empties it.
  if (AmIOnTheMainThread()) {
    if (action) action();
    return true;
  }

  struct Signal {
    std::mutex Lock;
    BackgroundCondition Changed;
    bool IsSet = false;

    // Notifies under the lock, because the waiting thread destroys the signal as soon as it wakes.
    void Set() {
      std::scoped_lock guard(Lock);
      IsSet = true;
      Changed.NotifyAll();
    }
  } hasRun;

  // The references stay valid, as an accepted action always runs before this call returns.
  const bool isAccepted = TryExecuteOnMainThreadAsync([&hasRun, &action] {
    // The destructor sets the signal even if the action throws; otherwise the calling thread would
    // wait forever.
    struct SetAtEnd {
      Signal& Target;
      ~SetAtEnd() { Target.Set(); }
    } atEnd{hasRun};
    if (action) action();
  });
  if (!isAccepted) return false;
  std::unique_lock guard(hasRun.Lock);
  hasRun.Changed.Wait(guard, [&] { return hasRun.IsSet; });
  return true;
}

std::function<void()> Dispatcher::TakeNext() {
  if (_next == _batch.size()) {
    _batch.clear();
    _next = 0;
    std::scoped_lock guard(_lock);
    _batch.swap(_queued);
  }
  if (_batch.empty()) return nullptr;
  // The index moves on before the action runs, so one that throws is not run again.
  auto action = std::move(_batch[_next++]);
  // An empty function tells the loops to stop, so an empty action is replaced by one that does
  // nothing.
  return action ? std::move(action) : [] {};
}

void Dispatcher::Tick() {
  while (auto action = TakeNext()) action();
}

void Dispatcher::Shutdown() {
  {
    std::scoped_lock guard(_lock);
    // Set under the lock, so that each action is either refused or already queued for the loop
    // below.
    _isAppShuttingDown = true;
  }
  while (auto action = TakeNext()) {
    try {
      action();
    } catch (...) {
      LoggerFor("DISPATCHER")->Exception(std::current_exception());
    }
  }
}

}  // namespace Halvik
