/*
 * Hands actions to the thread pool together with the dispatcher, through which they can reach the
 * main thread. The worker keeps no list of what it started; the returned run is the caller's means
 * of controlling the action.
 */
#include "framework/core/threads/BackgroundWorker.h"

#include "framework/core/threads/ThreadPool.h"

namespace Halvik {

BackgroundWorker::BackgroundWorker(std::shared_ptr<ThreadPool> threadPool, std::shared_ptr<IDispatcher> dispatcher,
                                   const std::shared_ptr<ILogger>& logger)
    : _threadPool(std::move(threadPool)),
      _dispatcher(std::move(dispatcher)),
      _logger(logger->GetWrapper("BACKGROUND_WORKER")) {}

std::shared_ptr<IThreadRun> BackgroundWorker::TryExecuteOnBackgroundThread(BackgroundAction action,
                                                                           std::string_view name,
                                                                           std::int32_t maxDurationMs,
                                                                           bool canBeClosedOnTimesUp) {
  // Refused before anything is logged, so the log names just the actions that were passed to the
  // pool. Callers must handle null, as LogFileHandle does by writing synchronously.
  if (_dispatcher->IsAppShuttingDown()) return nullptr;
  _logger->Info("executing action in background: " + std::string(name));
  return _threadPool->ExecuteActionInBackground(_dispatcher, std::move(action), name, maxDurationMs,
                                                canBeClosedOnTimesUp);
}

}  // namespace Halvik
