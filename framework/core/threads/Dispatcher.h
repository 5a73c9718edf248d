#pragma once

#include <atomic>
#include <mutex>
#include <vector>

#include "framework/core/IApplicationController.h"
#include "framework/core/IMainThreadTicker.h"
#include "framework/core/threads/IDispatcher.h"

namespace Halvik {

// The task queue of the main thread, which is the thread that constructs it. An accepted action always runs, at the
// latest when the application quits.
class Dispatcher : public IDispatcher, public IMainThreadTicker, public IMainThreadChecker, public Tracked {
 public:
  explicit Dispatcher(const std::shared_ptr<IApplicationController>& applicationController);
  ~Dispatcher() override;

  bool IsAppShuttingDown() const override { return _isAppShuttingDown; }
  bool TryExecuteOnMainThread(std::function<void()> action) override;
  bool TryExecuteOnMainThreadAsync(std::function<void()> action) override;

  // Drains the queue, including actions queued meanwhile. If an action throws, the rest run in the next frame.
  void Tick() override;
  bool AmIOnTheMainThread() const override;

  // Stops accepting work and runs the remaining actions, logging any exceptions.
  void Shutdown();

 private:
  std::function<void()> TakeNext();

  std::atomic<bool> _isAppShuttingDown{false};
  std::mutex _lock;
  std::vector<std::function<void()>> _queued;

  // Main thread only. A batch is finished before the next one is taken.
  std::vector<std::function<void()>> _batch;
  std::size_t _next = 0;
};

}  // namespace Halvik
