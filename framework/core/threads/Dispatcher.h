#pragma once

#include <atomic>
#include <mutex>
#include <vector>

#include "framework/core/IApplicationController.h"
#include "framework/core/IMainThreadTicker.h"
#include "framework/core/threads/IDispatcher.h"

namespace Halvik {

// The queue of the main thread, which is the one that makes the dispatcher. An accepted action always runs: at the
// latest when the application quits.
class Dispatcher : public IDispatcher, public IMainThreadTicker, public IMainThreadChecker, public Tracked {
 public:
  explicit Dispatcher(const std::shared_ptr<IApplicationController>& applicationController);
  ~Dispatcher() override;

  bool IsAppShuttingDown() const override { return _isAppShuttingDown; }
  bool TryExecuteOnMainThread(std::function<void()> action) override;
  bool TryExecuteOnMainThreadAsync(std::function<void()> action) override;

  // Runs what is queued until nothing is left, also what these actions queue. An action that throws ends the round; the
  // others run in the next frame.
  void Tick() override;
  bool AmIOnTheMainThread() const override;

  // Takes no more work and runs what is left, whatever one action of it throws.
  void Shutdown();

 private:
  std::function<void()> TakeNext();

  std::atomic<bool> _isAppShuttingDown{false};
  std::mutex _lock;
  std::vector<std::function<void()>> _queued;

  // Touched by the main thread only: it empties one batch before it asks for the next.
  std::vector<std::function<void()>> _batch;
  std::size_t _next = 0;
};

}  // namespace Halvik
