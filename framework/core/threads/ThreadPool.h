#pragma once

#include <chrono>

#include "framework/core/ILogger.h"
#include "framework/core/IMainThreadTicker.h"
#include "framework/core/threads/IBackgroundWorker.h"
#include "framework/core/threads/IThreadPoolInfo.h"

namespace Halvik {

class ThreadPoolThread;

// A pool of threads for named actions. Threads are created on demand and reused last in, first out. Exceptions from
// actions are logged on the main thread.
class ThreadPool : public IThreadPoolInfo, public IMainThreadTicker {
 public:
  ThreadPool(std::shared_ptr<ILogger> logger, std::shared_ptr<ITimestampGenerator> timestampGenerator,
             bool storeStatusChange);
  ~ThreadPool() override;

  // Returns null after Shutdown.
  std::shared_ptr<IThreadRun> ExecuteActionInBackground(std::shared_ptr<IDispatcher> dispatcher,
                                                        BackgroundAction action, std::string_view name,
                                                        std::int32_t maxDurationMs, bool canBeClosedOnTimesUp);
  void Tick() override;

  // Signals all threads to stop, without waiting.
  void Shutdown();
  // Returns false if an action is still running after the timeout. The caller must then not destroy anything it may
  // use.
  bool WaitForEnd(std::chrono::milliseconds atMost);

  void CloseThread(std::int32_t threadNumber);
  bool IsRunning(bool includeNetworkThreads) const;

  void GetThreadsInfo(Threads& freeThreads, Threads& threadsInUse) const override;
  const std::shared_ptr<ITimestampGenerator>& TimestampGenerator() const override { return _timestampGenerator; }
  std::string GetThreadInfoDebugData(std::int32_t lastSeconds) const override;
  std::shared_ptr<IThreadPoolThreadInfo> GetThreadInfo(std::int32_t threadNumber) const override;

 private:
  struct State;

  std::shared_ptr<ThreadPoolThread> GetFreeThread();

  const std::shared_ptr<ITimestampGenerator> _timestampGenerator;
  const bool _storeStatusChange;
  const std::shared_ptr<State> _state;  // shared with the actions, which may outlast the pool
};

}  // namespace Halvik
