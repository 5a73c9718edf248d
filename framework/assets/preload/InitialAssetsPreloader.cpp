#include "framework/assets/preload/InitialAssetsPreloader.h"

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/assets/handles/AssetDestroyGuard.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/DoNotDestroyOnLoad.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/WhileAlive.h"

namespace Halvik {

TYPE(InitialAssetsPreloaderDebugger, Component) {}

InitialAssetsPreloader::InitialAssetsPreloader(std::shared_ptr<IFileIdToAssetConverter> converter,
                                               std::shared_ptr<EventsHub> eventsHub, ICoroutineRunner& runner,
                                               const std::shared_ptr<ILogger>& logger)
    : Converter(std::move(converter)),
      _logger(logger->GetWrapper("INITIAL LOADER")),
      _eventsHub(std::move(eventsHub)),
      _runner(runner) {}

void InitialAssetsPreloader::PreloadAssets(std::function<void()> onFinish) {
  if (std::exchange(_preloadStarted, true)) {
    if (onFinish) onFinish();
    return;
  }
  _toLoad = GetAssetsToPreload();
  std::erase(_toLoad, nullptr);
  RequestAssets();
  if (onFinish) _runner.Run(WaitForAssets(this, std::move(onFinish)));
}

Sequence InitialAssetsPreloader::WaitForAssets(Ref<InitialAssetsPreloader> self, std::function<void()> onFinish) {
  do {
    co_await NextFrame();
  } while (self && !self->AreAllAssetsPreloaded());
  if (self) onFinish();
}

void InitialAssetsPreloader::RequestAssets() {
  auto* loader = FindService<AssetsLoader>();
  if (loader == nullptr) return;
  SceneObject& guards = SceneObject::Create("InitialAssetsGuard");
  guards.AddComponent<DoNotDestroyOnLoad>();

  const AssetList entries = _toLoad;
  std::erase_if(_toLoad, [](const auto& entry) { return !entry->IsBlocking; });
  for (const auto& entry : entries) {
    const AssetInfo& info = entry->AssetInfo;
    auto& guard = guards.AddComponent<AssetDestroyGuard>();
    guard.SetHandle(loader->LoadAssetAsync(AssetInfo(info.ID, info.FileName, {}, info.FileSize)));
    guard.Handle()->OnCompleted(
        WhileAlive(this, [this, fileId = info.ID](AssetHandle& handle) { OnAssetLoaded(fileId, handle); }));
    if (!entry->IsBlocking) _eventsHub->Rise(entry);
  }
}

void InitialAssetsPreloader::OnAssetLoaded(std::uint64_t fileId, AssetHandle& handle) {
  handle.GetAllAssets<Object>()
      .Then(this,
            [this, fileId, info = handle.Info()](const AssetObjects& objects) {
              if (objects.empty()) _logger->Error(Format("error preloading assets from bundle: {0}", info.ToString()));
              _preloadedObjects->insert(_preloadedObjects->end(), objects.begin(), objects.end());
              OnRequestEnded(fileId);
            })
      .Catch(this, [this, fileId](const std::exception_ptr&) { OnRequestEnded(fileId); });
}

void InitialAssetsPreloader::OnRequestEnded(std::uint64_t fileId) {
  std::vector<std::shared_ptr<IEventData>> ended;
  std::erase_if(_toLoad, [&](const auto& entry) {
    if (entry->AssetInfo.ID == fileId) ended.push_back(entry);
    return entry->AssetInfo.ID == fileId;
  });
  if (!ended.empty()) _eventsHub->Rise(ended);
  _logger->Info(Format("[InitialAssetsPreloader] assets to preload: {0}", _toLoad.size()));
}

void InitialAssetsPreloader::ShowDebugger() const {
  SceneObject& object = SceneObject::Create("InitialAssetsPreloaderDebugger");
  object.AddComponent<InitialAssetsPreloaderDebugger>().SetPreloadedObjects(_preloadedObjects);
  object.AddComponent<DoNotDestroyOnLoad>();
}

}  // namespace Halvik
