/*
 * Skips requests until a shared counter reaches the frequency, then runs one sweep as a coroutine
 * that unloads, resets the counter and calls the queued callbacks. Requests that reach the queue
 * during a sweep are served by it.
 */
#include "framework/assets/cleaning/ResourceCleanerLight.h"

#include "engine/app/UnusedAssets.h"
#include "framework/assets/cleaning/CallAll.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/engine/ICoroutineRunner.h"

namespace Halvik {

ResourceCleanerLight::ResourceCleanerLight(const std::shared_ptr<ILogger>& logger, Ref<AssetsLoader> assetsLoader,
                                           std::shared_ptr<ITimestampGenerator> timestampGenerator,
                                           std::uint32_t unloadAssetsFrequency)
    : _logger(logger->GetWrapper("CLEANER")),
      _loadWait(_logger, std::move(assetsLoader), std::move(timestampGenerator)),
      _unloadAssetsFrequency(unloadAssetsFrequency) {}

void ResourceCleanerLight::Clean(OnFinished onFinished, bool, bool) {
  _logger->Info("Clean called");
  ICoroutineRunner* runner = Services::Core()->CoroutineRunner();
  // The counter starts at 1 and returns to 0 after a sweep: with a frequency of 3, the third
  // request sweeps first, then every fourth. Without a runner, a request is skipped whatever the
  // count.
  if (_resourceUnloadCounter < _unloadAssetsFrequency || runner == nullptr) {
    ++_resourceUnloadCounter;
    _logger->Info("Skipping clean on screen change - waiting for frequency counter");
    if (onFinished) onFinished();
    return;
  }
  if (onFinished) _onCleanFinishedOnce.push_back(std::move(onFinished));
  if (IsCleaning()) {
    _logger->Info("cleaning already in progress");
    return;
  }
  _logger->Info("unload unused assets - enqueued");
  _sweep = runner->Run(Sweep(shared_from_this()));
}

Sequence ResourceCleanerLight::Sweep(std::shared_ptr<ResourceCleanerLight>) {
  _logger->Info("unload unused assets - starting");
  co_await _loadWait.Wait();
  co_await NextFrame();  // objects destroyed in this frame hold their assets until it ends
  UnloadUnusedAssets();

  // The handle and the counter are reset before the callbacks, so a Clean called by one of them
  // counts as a new request instead of joining this sweep.
  _sweep = {};
  _resourceUnloadCounter = 0;
  _logger->Info("unload unused assets - finished, calling callbacks");
  CallAll(std::exchange(_onCleanFinishedOnce, {}), *_logger);
  _logger->Info("unload unused assets - callbacks called");
}

}  // namespace Halvik
