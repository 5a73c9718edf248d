#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/assets/catalogue/IFileIdToAssetConverter.h"
#include "framework/assets/handles/AssetHandle.h"
#include "framework/core/ICustomService.h"
#include "framework/core/IEventData.h"

namespace Halvik {

class EventsHub;
class ICoroutineRunner;

// Raised on the events hub: when its request ends if it is blocking, otherwise when it is requested.
struct AssetToPreload : IEventData {
  AssetToPreload(Halvik::AssetInfo assetInfo, bool isBlocking)
      : AssetInfo(std::move(assetInfo)), IsBlocking(isBlocking) {}

  Halvik::AssetInfo AssetInfo;
  bool IsBlocking;  // the preload waits for this file
};

// Keeps the preloaded objects visible in the scene, for inspection.
class InitialAssetsPreloaderDebugger : public Component {
 public:
  void SetPreloadedObjects(std::shared_ptr<const AssetObjects> objects) { _preloadedObjects = std::move(objects); }
  const AssetObjects* PreloadedObjects() const { return _preloadedObjects.get(); }

 private:
  std::shared_ptr<const AssetObjects> _preloadedObjects;
};

// The service that loads the files that almost every screen needs and keeps them for the rest of the run.
class InitialAssetsPreloader : public ICustomService, public Tracked {
 public:
  using AssetList = std::vector<std::shared_ptr<AssetToPreload>>;

  // Calls `onFinish` in a later frame, once the requests of all blocking files have ended, successfully or not. Only
  // the first call preloads; later ones call `onFinish` immediately.
  void PreloadAssets(std::function<void()> onFinish = {});
  bool AreAllAssetsPreloaded() const { return _preloadStarted && _toLoad.empty(); }

  void ShowDebugger() const;

 protected:
  InitialAssetsPreloader(std::shared_ptr<IFileIdToAssetConverter> converter, std::shared_ptr<EventsHub> eventsHub,
                         ICoroutineRunner& runner, const std::shared_ptr<ILogger>& logger);

  virtual AssetList GetAssetsToPreload() const = 0;

  const std::shared_ptr<IFileIdToAssetConverter> Converter;

 private:
  static Sequence WaitForAssets(Ref<InitialAssetsPreloader> self, std::function<void()> onFinish);

  void RequestAssets();
  void OnAssetLoaded(std::uint64_t fileId, AssetHandle& handle);
  void OnRequestEnded(std::uint64_t fileId);

  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<EventsHub> _eventsHub;
  ICoroutineRunner& _runner;

  const std::shared_ptr<AssetObjects> _preloadedObjects = std::make_shared<AssetObjects>();
  bool _preloadStarted = false;
  AssetList _toLoad;  // the entries that are still awaited
};

}  // namespace Halvik
