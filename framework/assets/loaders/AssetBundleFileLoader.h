#pragma once

#include <atomic>
#include <memory>
#include <string>

#include "engine/scene/Sequence.h"
#include "framework/assets/loading/IAssetFileLoader.h"
#include "framework/core/ILogger.h"

namespace Halvik {

class AssetBundleUnloadHelper;
class AssetBundleWrapper;
class IBackgroundWorker;
class IDispatcher;

// Turns a bundle into one object, a list of objects or a list of sprites. The archive is unpacked on a background
// thread, and requests end on the main thread. Create it with std::make_shared. Thread-safe.
class AssetBundleFileLoader : public IAssetFileLoader, public std::enable_shared_from_this<AssetBundleFileLoader> {
 public:
  // With `cleanNames`, platform and version prefixes are removed from bundle names.
  AssetBundleFileLoader(const std::shared_ptr<ILogger>& logger, std::shared_ptr<IDispatcher> dispatcher,
                        std::shared_ptr<IBackgroundWorker> backgroundWorker, bool cleanNames,
                        Ref<AssetBundleUnloadHelper> unloadHelper);

  std::string_view Extension() const override { return "bundle"; }
  std::int32_t Variant() const override { return _cleanNames ? 0 : 1; }
  void Load(const std::shared_ptr<AssetRequest>& request) override;
  void Load(const std::shared_ptr<AssetRequest>& request, AssetFileData data) override;

  std::int32_t DelayMilliseconds() const override { return _delayMilliseconds; }
  void SetDelayMilliseconds(std::int32_t milliseconds) override { _delayMilliseconds = milliseconds; }

 private:
  using Self = std::shared_ptr<AssetBundleFileLoader>;  // keeps the loader alive during a sequence
  using Request = std::shared_ptr<AssetRequest>;
  using Wrapper = std::shared_ptr<AssetBundleWrapper>;

  Sequence LoadFile(Self self, Request request);
  Sequence LoadAssets(Self self, Request request, Wrapper wrapper);
  Sequence LoadItem(Request request, Wrapper wrapper, std::string itemName);
  Sequence LoadAll(Request request, Wrapper wrapper);

  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<IDispatcher> _dispatcher;
  const std::shared_ptr<IBackgroundWorker> _backgroundWorker;
  const bool _cleanNames;
  const Ref<AssetBundleUnloadHelper> _unloadHelper;
  std::atomic<std::int32_t> _delayMilliseconds{0};
};

}  // namespace Halvik
