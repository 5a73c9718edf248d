#pragma once

#include <chrono>

#include "framework/core/ILogger.h"
#include "framework/core/IMainThreadTicker.h"
#include "framework/core/threads/IBackgroundWorker.h"
#include "framework/core/threads/IThreadPoolInfo.h"

namespace Halvik {

class ThreadPoolThread;

// Threads of our own for named actions: made when needed, the one freed last is used first. What an action throws is
// logged on the main thread.
class ThreadPool : public IThreadPoolInfo, public IMainThreadTicker {
 public:
  ThreadPool(std::shared_ptr<ILogger> logger, std::shared_ptr<ITimestampGenerator> timestampGenerator,
             bool storeStatusChange);
  ~ThreadPool() override;

  // None after Shutdown.
  std::shared_ptr<IThreadRun> ExecuteActionInBackground(std::shared_ptr<IDispatcher> dispatcher,
                                                        BackgroundAction action, std::string_view name,
                                                        std::int32_t maxDurationMs, bool canBeClosedOnTimesUp);
  void Tick() override;

  // Tells all threads to end and waits for none.
  void Shutdown();
  // False when an action still ignores that after so long: whoever destroys what it may use must not go on.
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
