#pragma once

#include <chrono>
#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>

#include "engine/base/Namespaces.h"

namespace Engine {

// Makes background work repeatable while a test driver steps the frames. Nothing then runs beside a frame: work runs
// between two frames, one piece at a time, in the order in which it became ready. In normal runs none of this applies.
//
// The thread pool, HttpClient and WebSocket are built on this, so their users need not know about it. A pool action
// only has to do its waiting through IThreadRun::Wait, and the main thread must never block on a pool action.
class BackgroundWork {
 public:
  static bool IsStepped();
  // Call before any background work starts.
  static void StartStepping();
  // Lets all threads run freely again and drops the jobs that have not run.
  static void StopStepping();

  // Wraps an action that another thread is about to run, so that it waits for its turn. The result must be called once.
  static std::function<void()> InTurn(std::function<void()> action);

  // Only while stepped. Queues a job that the main thread runs between frames, once the delay has passed.
  static void Post(std::function<void()> job, std::chrono::milliseconds delay = {});
  // The same for events from the network, which arrive at any moment. They run before all other work.
  static void PostArrival(std::function<void()> job);

  // For the driver, on the main thread.
  static bool HasReadyWork();
  // Returns when all work has finished or sleeps. Events that arrive meanwhile are left for the next call.
  static void RunReadyWork();
};

// A condition variable for actions wrapped by BackgroundWork::InTurn. While stepped, a waiting action gives up its turn
// and its timeout is measured on the DeviceClock.
class BackgroundCondition {
 public:
  // Returns the last result of `isOver`.
  bool Wait(std::unique_lock<std::mutex>& guard, const std::function<bool()>& isOver,
            std::optional<std::chrono::milliseconds> timeout = {});
  void NotifyAll();

 private:
  std::condition_variable _changed;
};

}  // namespace Engine
