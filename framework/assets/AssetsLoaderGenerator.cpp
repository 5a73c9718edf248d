/*
 * Builds the asset pipeline when the component starts, from the inside out: the unload helper, the
 * file helpers, the web provider and finally the AssetsLoader. The order matters, because the
 * provider is given the unload helper, GraphicFilesHelper and FileLoadersProvider, and the loader
 * is given the provider. The callbacks handed to these parts hold a Ref to the generator and test
 * it on every call, so that once it is destroyed they yield an empty address or zero instead of
 * reaching a dead component.
 */
#include "framework/assets/AssetsLoaderGenerator.h"

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/assets/bundles/AssetBundleUnloadHelper.h"
#include "framework/assets/cache/AssetsCache.h"
#include "framework/assets/catalogue/GraphicFilesHelper.h"
#include "framework/assets/cleaning/AssetsCleaner.h"
#include "framework/assets/loaders/AssetBundleFileLoader.h"
#include "framework/assets/loaders/FileLoadersProvider.h"
#include "framework/assets/loaders/PngFileLoader.h"
#include "framework/assets/loaders/StreamingAssetsInstaller.h"
#include "framework/assets/web/AssetWebProvider.h"
#include "framework/core/ServiceLocator.h"

namespace Halvik {

TYPE(AssetsLoaderGenerator, Component) {}

// Forwards to the generator, which the loader may outlive.
class AssetsLoaderGenerator::InstalledSetting : public IStreamingAssetsInstalledSetting {
 public:
  explicit InstalledSetting(AssetsLoaderGenerator* generator) : _generator(generator) {}

  std::string StreamingAssetsInstalledVersion() const override {
    return _generator ? _generator->StreamingAssetsInstalledVersion() : "";
  }
  void SetStreamingAssetsInstalledVersion(const std::string& version) override {
    // A version that arrives after the generator is destroyed is dropped, as there is nowhere left
    // to store it.
    if (_generator) _generator->SetStreamingAssetsInstalledVersion(version);
  }

 private:
  const Ref<AssetsLoaderGenerator> _generator;
};

void AssetsLoaderGenerator::Start() {
  // Without initialized services nothing is built, and the two public helpers stay null.
  if (Services::Initialized()) CreateAssetLoader();
}

AssetCacheList AssetsLoaderGenerator::CreateCaches() const {
  // The budget applies to each cache separately: 8 MB adds up to 24 MB over the three caches, and
  // 4 MB to 12 MB.
  const std::int32_t megabytes = DeviceInfo::PerformanceProfile().GetMemoryProfile() == DeviceMemory::High ? 8 : 4;
  return {std::make_shared<AssetsCache<Sprite, CachedSprite>>(megabytes),
          std::make_shared<AssetsCache<SpriteAtlas, CachedSpriteAtlas>>(megabytes),
          std::make_shared<AssetsCache<Texture, CachedTexture2D>>(megabytes)};
}

void AssetsLoaderGenerator::CreateAssetLoader() {
  ServiceLocator& core = *Services::Core();
  const std::shared_ptr<ILogger> logger = Services::Log()->GetWrapper("ASSETS");
  const Ref<AssetsLoaderGenerator> self = this;
  // A helper already on this object is reused. The bundle loaders and the provider must share one
  // instance, since it alone knows which bundle names are being loaded.
  auto* unloadHelper = Host().GetComponent<AssetBundleUnloadHelper>();
  if (unloadHelper == nullptr) unloadHelper = &Host().AddComponent<AssetBundleUnloadHelper>();

  // The class name needs its namespace here, because the member of the same name hides it.
  GraphicFilesHelper = std::make_shared<Halvik::GraphicFilesHelper>(
      core.ApplicationController.get(), core.BackgroundWorker, core.FileStorage, core.Logger,
      [self] { return self ? self->GetFilesUpdatedTimestamp() : 0; });

  FileLoadersProvider = std::make_shared<Halvik::FileLoadersProvider>(logger);
  for (const bool cleanNames : {true, false}) {
    FileLoadersProvider->Add(std::make_shared<AssetBundleFileLoader>(logger, core.Dispatcher, core.BackgroundWorker,
                                                                     cleanNames, unloadHelper));
  }
  FileLoadersProvider->Add(
      std::make_shared<PngFileLoader>(logger, core.FileStorage, core.Dispatcher, core.BackgroundWorker));

  const auto provider = std::make_shared<AssetWebProvider>(AssetWebProvider::Setup{
      .Settings = AssetsConfig::Get(),
      .FileStorage = core.FileStorage,
      .BackgroundWorker = core.BackgroundWorker,
      .Logger = logger,
      .ApplicationController = core.ApplicationController.get(),
      .UnloadHelper = unloadHelper,
      .Verifier = GraphicFilesHelper,
      .FileLoaders = FileLoadersProvider,
      .CdnAddress = [self] { return self ? self->GetAssetsServerUrl() : ""; },
  });
  logger->Info(Format("ASSET PROVIDER: {0}", ShortTypeName<AssetWebProvider>()));

  const auto loader = AssetsLoader::Create(core, provider, GetConverter(), CreateCaches(), logger,
                                           std::make_shared<InstalledSetting>(this),
                                           [self] { return self ? self->GetStatsServerUrl() : ""; });
  // This has to follow Create, because the cleaner belongs to the loader. The choice is read once,
  // so a different answer later has no effect.
  if (CleanOldAssetsWhenDownloading()) {
    provider->OnAssetDownloading().Subscribe(loader->Cleaner.get(), &AssetsCleaner::ClearOldAssetVersions);
  }
}

}  // namespace Halvik
