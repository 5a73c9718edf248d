#pragma once

#include <functional>
#include <stdexcept>

#include "engine/base/Namespaces.h"

namespace Halvik {

// The way to the main thread. Safe on any thread.
class IDispatcher {
 public:
  virtual ~IDispatcher() = default;

  virtual bool IsAppShuttingDown() const = 0;

  // Runs the action on the main thread and returns after it has run: at once when the caller is on it, else with the
  // next frame. False when the application no longer takes work; throws OperationCancelled when it quits meanwhile.
  // Either way the action will not run any more. What the action throws stays on the main thread.
  virtual bool TryExecuteOnMainThread(std::function<void()> action) = 0;

  // Queues the action and returns. An action that is queued by another one still runs in the same frame.
  virtual bool TryExecuteOnMainThreadAsync(std::function<void()> action) = 0;
};

class IMainThreadChecker {
 public:
  virtual ~IMainThreadChecker() = default;
  virtual bool AmIOnTheMainThread() const = 0;
};

// Ends a background action that waits for something that will not come any more.
class OperationCancelled : public std::runtime_error {
 public:
  OperationCancelled() : std::runtime_error("the operation was cancelled") {}
};

}  // namespace Halvik
