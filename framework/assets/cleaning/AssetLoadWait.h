#pragma once

#include <memory>

#include "engine/scene/Sequence.h"
#include "framework/core/ILogger.h"

namespace Halvik {

class AssetsLoader;
class ITimestampGenerator;

// The wait for running asset loads that precedes a sweep.
class AssetLoadWait {
 public:
  static constexpr double MAX_RESOURCE_CLEAN_WAIT_TIME_SEC = 5;

  AssetLoadWait(std::shared_ptr<ILogger> logger, Ref<AssetsLoader> assetsLoader,
                std::shared_ptr<ITimestampGenerator> timestampGenerator)
      : _logger(std::move(logger)), _assetsLoader(std::move(assetsLoader)), _clock(std::move(timestampGenerator)) {}

  // Ends when no asset is loading, or when the time limit has passed. This object must outlive the sequence.
  Sequence Wait();
  // Restarts the time limit of a running wait.
  void Reset() { _resetWaitTime = true; }

 private:
  const std::shared_ptr<ILogger> _logger;
  const Ref<AssetsLoader> _assetsLoader;
  const std::shared_ptr<ITimestampGenerator> _clock;
  bool _resetWaitTime = false;
};

}  // namespace Halvik
