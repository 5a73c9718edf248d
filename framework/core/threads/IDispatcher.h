#pragma once

#include <functional>

#include "engine/base/Namespaces.h"

namespace Halvik {

// The way to the main thread. Safe on any thread.
class IDispatcher {
 public:
  virtual ~IDispatcher() = default;

  virtual bool IsAppShuttingDown() const = 0;

  // Runs the action on the main thread and returns after it has run: at once when the caller is on it, else with the
  // next frame. False when the application quits and takes no more work: then the action never runs. What the action
  // throws stays on the main thread.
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
