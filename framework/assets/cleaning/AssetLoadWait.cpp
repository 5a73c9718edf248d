/*
 * Checks once per frame whether the loader is idle or gone, and gives up after more than 5 seconds
 * without a reset.
 */
#include "framework/assets/cleaning/AssetLoadWait.h"

#include <utility>

#include "engine/base/Format.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/core/time/Clocks.h"

namespace Halvik {

Sequence AssetLoadWait::Wait() {
  double start = _clock->GetSecondsFromStartup();
  while (_assetsLoader && _assetsLoader->IsCurrentlyLoadingAsset()) {
    const double now = _clock->GetSecondsFromStartup();
    // A reset takes effect at the next check and is consumed there, so each one restarts the limit
    // once.
    if (std::exchange(_resetWaitTime, false)) start = now;
    if (now - start > MAX_RESOURCE_CLEAN_WAIT_TIME_SEC) {
      _logger->Info(Format("waiting too long for bundle load...\nwait time: {0}", now - start));
      break;
    }
    _logger->Info("wait bundles to load");
    co_await NextFrame();
  }
  _logger->Info("all bundles loaded");
}

}  // namespace Halvik
