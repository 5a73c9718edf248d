#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/scene/Sequence.h"
#include "framework/assets/cleaning/AssetLoadWait.h"
#include "framework/assets/cleaning/IResourceCleaner.h"

namespace Halvik {

class IApplicationController;
class IBackgroundWorker;
class IDispatcher;

// Serves forced requests only. A pass pauses the assets loader and returns free heap memory to the system; every n-th
// pass also frees unused engine assets. All heavy cleaners share one pass. Create it with std::make_shared. Clean is
// thread-safe; everything else is for the main thread.
class ResourceCleanerHeavy : public IResourceCleaner,
                             public Tracked,
                             public std::enable_shared_from_this<ResourceCleanerHeavy> {
 public:
  static constexpr double SUPPRESS_CLEANING_TIMEOUT = 5;  // seconds after which a pause ends by itself

  ResourceCleanerHeavy(const std::shared_ptr<ILogger>& logger, std::shared_ptr<IDispatcher> dispatcher,
                       Ref<AssetsLoader> assetsLoader, std::shared_ptr<ITimestampGenerator> timestampGenerator,
                       std::shared_ptr<IBackgroundWorker> backgroundWorker, IApplicationController& application,
                       std::uint32_t unloadAssetsFrequency);

  // Does nothing, and does not call `onFinished`, while the application is quitting.
  void Clean(OnFinished onFinished = {}, bool force = false, bool forceResourcesUnload = false) override;
  void PauseCleaning() override;
  void ResumeCleaning() override { _suppressCleaningTimestamp.reset(); }
  void ResetWaitTime() override { _loadWait.Reset(); }
  bool IsCleaning() const override { return _pass.IsRunning(); }

 private:
  void Accept(OnFinished onFinished, bool forceResourcesUnload);
  Sequence RunPass(std::shared_ptr<ResourceCleanerHeavy> self, bool forceResourcesUnload);
  Sequence TrimHeap();
  void Finish();
  bool IsSuppressed() const;
  bool IsShuttingDown() const;
  void OnPause(bool isPaused);
  void OnQuit() { _appIsShuttingDown = true; }

  static inline SequenceHandle _pass;
  static inline std::vector<OnFinished> _onCleanFinishedOnce;
  static inline bool _isExecutingCleanFinished = false;
  static inline std::uint32_t _resourceUnloadCounter = 1;

  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<IDispatcher> _dispatcher;
  const Ref<AssetsLoader> _assetsLoader;
  const std::shared_ptr<ITimestampGenerator> _timestampGenerator;
  const std::shared_ptr<IBackgroundWorker> _backgroundWorker;
  const std::uint32_t _unloadAssetsFrequency;
  AssetLoadWait _loadWait;
  std::optional<double> _suppressCleaningTimestamp;  // when the pause began
  std::atomic<bool> _appIsShuttingDown{false};
};

}  // namespace Halvik
