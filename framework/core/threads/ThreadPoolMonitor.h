#pragma once

#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>

#include "framework/core/IApplicationController.h"
#include "framework/core/threads/IThreadPoolInfo.h"

namespace Halvik {

// Reports background actions that exceed their time limit. Actions running during a pause or focus change are no longer
// checked, since they would appear slow.
class ThreadPoolMonitor : public Tracked {
 public:
  ThreadPoolMonitor(const std::shared_ptr<ILogger>& logger, const std::shared_ptr<IApplicationController>& controller,
                    std::shared_ptr<IThreadPoolInfo> threadPool,
                    std::chrono::milliseconds checkPeriod = std::chrono::milliseconds(2000));
  ~ThreadPoolMonitor();

  // Checks all threads once. The monitor thread calls this periodically.
  void Check();

 private:
  void Run(std::chrono::milliseconds checkPeriod);
  void OnQuit();
  void DisableCurrentThreadsCheck(bool);

  std::shared_ptr<ILogger> _logger;
  std::shared_ptr<IThreadPoolInfo> _threadPool;
  std::mutex _lock;
  std::condition_variable _changed;
  bool _isRunning = true;
  std::thread _thread;
};

}  // namespace Halvik
