#pragma once

#include <atomic>
#include <memory>

#include "framework/core/ServiceLocator.h"

namespace Halvik::ErrorLogger {

// Counts, on a pool thread, how long the main thread has produced no frame. A pause or a loss of focus stops the count.
class StallWatcher : public IMainThreadTicker, public Tracked, public std::enable_shared_from_this<StallWatcher> {
 public:
  void Tick() override { Reset(); }

 protected:
  // Starts the pool action and registers the ticker. The object must be owned by a shared_ptr.
  void Watch(ServiceLocator& core, std::string_view name, std::int32_t stepMs);

  // Called on the pool thread after each step without a frame, until it returns true for this stall.
  virtual bool OnStall(std::int64_t milliseconds) = 0;
  // Called on the main thread whenever it shows that it is alive.
  virtual void OnAlive() {}
  bool IsMainThreadAlive() const { return _isMainThreadAlive; }

 private:
  void CheckLoop(IThreadRun& run, std::int32_t stepMs);
  void Reset();
  void OnAppPaused(bool paused);
  void OnAppFocus(bool focused) { OnAppPaused(!focused); }
  void Stop();

  std::atomic<bool> _running = true;
  std::atomic<bool> _isMainThreadAlive = true;
  std::atomic<bool> _isPaused = false;
};

}  // namespace Halvik::ErrorLogger
