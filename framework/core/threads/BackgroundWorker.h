/*
 * Declares the worker that connects the thread pool with the main thread's dispatcher and logs
 * each action it passes on.
 */
#pragma once

#include "framework/core/ILogger.h"
#include "framework/core/threads/IBackgroundWorker.h"

namespace Halvik {

class ThreadPool;

class BackgroundWorker : public IBackgroundWorker {
 public:
  BackgroundWorker(std::shared_ptr<ThreadPool> threadPool, std::shared_ptr<IDispatcher> dispatcher,
                   const std::shared_ptr<ILogger>& logger);

  const std::shared_ptr<IDispatcher>& Dispatcher() const override { return _dispatcher; }
  // The default arguments exist only in the interface, so a call through this class itself must
  // pass all four arguments.
  std::shared_ptr<IThreadRun> TryExecuteOnBackgroundThread(BackgroundAction action, std::string_view name,
                                                           std::int32_t maxDurationMs,
                                                           bool canBeClosedOnTimesUp) override;

 private:
  std::shared_ptr<ThreadPool> _threadPool;
  std::shared_ptr<IDispatcher> _dispatcher;
  std::shared_ptr<ILogger> _logger;
};

}  // namespace Halvik
