#pragma once

#include <functional>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Runs actions on the main thread. Thread-safe.
class IDispatcher {
 public:
  virtual ~IDispatcher() = default;

  virtual bool IsAppShuttingDown() const = 0;

  // Runs the action on the main thread and blocks until it finishes: immediately if called there, otherwise in the next
  // frame. Returns false without running it if the application is quitting. Exceptions stay on the main thread.
  virtual bool TryExecuteOnMainThread(std::function<void()> action) = 0;

  // Queues the action and returns. An action that is queued by another one still runs in the same frame.
  virtual bool TryExecuteOnMainThreadAsync(std::function<void()> action) = 0;
};

class IMainThreadChecker {
 public:
  virtual ~IMainThreadChecker() = default;
  virtual bool AmIOnTheMainThread() const = 0;
};

}  // namespace Halvik
