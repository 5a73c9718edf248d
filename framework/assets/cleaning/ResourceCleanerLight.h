#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/scene/Sequence.h"
#include "framework/assets/cleaning/AssetLoadWait.h"
#include "framework/assets/cleaning/IResourceCleaner.h"

namespace Halvik {

// Frees unused engine assets on every n-th request, once running asset loads have ended. It ignores the force flags
// and cannot be paused. Create it with std::make_shared. Main thread only.
class ResourceCleanerLight : public IResourceCleaner, public std::enable_shared_from_this<ResourceCleanerLight> {
 public:
  // After a sweep, `unloadAssetsFrequency` requests are skipped. All light cleaners count them together.
  ResourceCleanerLight(const std::shared_ptr<ILogger>& logger, Ref<AssetsLoader> assetsLoader,
                       std::shared_ptr<ITimestampGenerator> timestampGenerator, std::uint32_t unloadAssetsFrequency);

  void Clean(OnFinished onFinished = {}, bool force = false, bool forceResourcesUnload = false) override;
  void PauseCleaning() override {}
  void ResumeCleaning() override {}
  void ResetWaitTime() override { _loadWait.Reset(); }
  bool IsCleaning() const override { return _sweep.IsRunning(); }

 private:
  Sequence Sweep(std::shared_ptr<ResourceCleanerLight> self);

  static inline std::uint32_t _resourceUnloadCounter = 1;

  const std::shared_ptr<ILogger> _logger;
  AssetLoadWait _loadWait;
  const std::uint32_t _unloadAssetsFrequency;
  SequenceHandle _sweep;
  std::vector<OnFinished> _onCleanFinishedOnce;
};

}  // namespace Halvik
