/*
 * Turns a forced request into a coroutine pass on the main thread. Clean hops to that thread,
 * Accept queues the callback and starts a pass unless one is running, and RunPass does the work in
 * steps spread over frames. Finish resumes the loader and runs the queued callbacks. The pass, the
 * queue and the counter are static, so a request to one cleaner can be served by the pass of
 * another.
 */
#include "framework/assets/cleaning/ResourceCleanerHeavy.h"

#include <malloc.h>

#include "engine/app/UnusedAssets.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/assets/cleaning/CallAll.h"
#include "framework/core/IApplicationController.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/ICoroutineRunner.h"

namespace Halvik {

// _loadWait is built from the members, as the parameters have been moved from by then; those
// members must stay declared before it.
ResourceCleanerHeavy::ResourceCleanerHeavy(const std::shared_ptr<ILogger>& logger,
                                           std::shared_ptr<IDispatcher> dispatcher, Ref<AssetsLoader> assetsLoader,
                                           std::shared_ptr<ITimestampGenerator> timestampGenerator,
                                           std::shared_ptr<IBackgroundWorker> backgroundWorker,
                                           IApplicationController& application, std::uint32_t unloadAssetsFrequency)
    : _logger(logger->GetWrapper("CLEANER")),
      _dispatcher(std::move(dispatcher)),
      _assetsLoader(std::move(assetsLoader)),
      _timestampGenerator(std::move(timestampGenerator)),
      _backgroundWorker(std::move(backgroundWorker)),
      _unloadAssetsFrequency(unloadAssetsFrequency),
      _loadWait(_logger, _assetsLoader, _timestampGenerator) {
  application.AddOnApplicationPause({this, &ResourceCleanerHeavy::OnPause});
  application.AddOnApplicationQuit({this, &ResourceCleanerHeavy::OnQuit});
}

void ResourceCleanerHeavy::Clean(OnFinished onFinished, bool force, bool forceResourcesUnload) {
  if (IsShuttingDown()) return;
  _logger->Info("clean request");
  _dispatcher->TryExecuteOnMainThreadAsync([self = shared_from_this(), onFinished, force, forceResourcesUnload] {
    // Checked again because the application may start to quit before the posted call runs.
    if (self->IsShuttingDown()) return;
    if (force || forceResourcesUnload) {
      self->Accept(onFinished, forceResourcesUnload);
    } else if (onFinished) {
      onFinished();
    }
  });
}

void ResourceCleanerHeavy::Accept(OnFinished onFinished, bool forceResourcesUnload) {
  // Finish has already taken the queue, so a callback queued now would be left for a later Finish.
  if (onFinished && _isExecutingCleanFinished) {
    _logger->Info("during finished execution, call action right away");
    onFinished();
  } else if (onFinished) {
    _logger->Info("adding action to on finished event");
    _onCleanFinishedOnce.push_back(std::move(onFinished));
  }
  if (IsCleaning()) {
    _logger->Info("in progress... not starting again");
    return;
  }
  _logger->Info("cleaning resources");
  if (ICoroutineRunner* runner = Services::Core()->CoroutineRunner()) {
    _pass = runner->Run(RunPass(shared_from_this(), forceResourcesUnload));
  } else {
    Finish();
  }
}

// The unnamed parameter lives in the coroutine frame and keeps the cleaner alive until the pass
// ends.
Sequence ResourceCleanerHeavy::RunPass(std::shared_ptr<ResourceCleanerHeavy>, bool forceResourcesUnload) {
  _logger->Info("clean coroutine started");
  if (IsSuppressed()) {
    Finish();
    _logger->Info("Cleaning suppressed, calling 'finished' and waiting...");
    co_await Until([this] { return !IsSuppressed(); });
  }
  co_await _loadWait.Wait();
  if (_assetsLoader) _assetsLoader->PauseLoading();
  co_await TrimHeap();

  // The counter starts at 1: with a frequency of 3 and no forced unload, the second pass unloads,
  // then every third one. A frequency of 0 unloads each time and is tested first, which avoids a
  // division by zero.
  ++_resourceUnloadCounter;
  if (_unloadAssetsFrequency == 0 || _resourceUnloadCounter % _unloadAssetsFrequency == 0 || forceResourcesUnload) {
    if (forceResourcesUnload) _logger->Info("executing forced unload of unused resources");
    _logger->Info("gc finished, starting unload unused assets");
    co_await NextFrame();  // objects destroyed in this frame hold their assets until it ends
    UnloadUnusedAssets();
    _logger->Info("unload unused finished");
    _resourceUnloadCounter = 0;
  }
  Finish();  // also after a pause, for the requests that have arrived since
  _logger->Info("clean coroutine finished");
}

Sequence ResourceCleanerHeavy::TrimHeap() {
  _logger->Info("gc start");
  // Shared with the worker, which may still set it after the coroutine frame is gone.
  const auto isDone = std::make_shared<std::atomic<bool>>(false);
  const auto trim = [isDone](IDispatcher&, IThreadRun&) {
    malloc_trim(0);
    *isDone = true;
  };
  if (_backgroundWorker->TryExecuteOnBackgroundThread(trim, "GC Clean")) {
    co_await Until([&isDone] { return isDone->load(); });
  }
  _logger->Info("wait for gc");
}

void ResourceCleanerHeavy::Finish() {
  if (_assetsLoader) _assetsLoader->ResumeLoading();
  _isExecutingCleanFinished = true;
  // The queue is swapped out before the calls, so the list being walked cannot change.
  CallAll(std::exchange(_onCleanFinishedOnce, {}), *_logger);
  _isExecutingCleanFinished = false;
}

void ResourceCleanerHeavy::PauseCleaning() {
  if (!IsSuppressed()) _suppressCleaningTimestamp = _timestampGenerator->GetSecondsFromStartup();
}

bool ResourceCleanerHeavy::IsSuppressed() const {
  // A pause that began at second 12 holds up to and including second 17; calling PauseCleaning
  // again meanwhile does not extend it.
  return _suppressCleaningTimestamp &&
         _timestampGenerator->GetSecondsFromStartup() - *_suppressCleaningTimestamp <= SUPPRESS_CLEANING_TIMEOUT;
}

bool ResourceCleanerHeavy::IsShuttingDown() const {
  return _appIsShuttingDown || _dispatcher->IsAppShuttingDown();
}

void ResourceCleanerHeavy::OnPause(bool isPaused) {
  // When the application resumes, the wait limit starts anew, so the time spent paused does not
  // use it up.
  if (!isPaused) ResetWaitTime();
}

}  // namespace Halvik
