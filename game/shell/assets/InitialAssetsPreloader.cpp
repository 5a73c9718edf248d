/*
 * Provides the preloader service with its list, which is a single bundle. The generator takes its
 * converter from the AssetsLoaderGenerator it refers to, so the bundle's name is resolved through
 * the same catalogue as other files, and Create hands that converter on to the preloader it
 * registers.
 */
#include "framework/assets/preload/InitialAssetsPreloader.h"

#include "engine/base/Type.h"
#include "framework/assets/preload/InitialAssetsPreloaderGenerator.h"
#include "framework/core/ServiceLocator.h"
#include "game/shell/assets/AssetsLoaderGenerator.h"

namespace Zemlo {

// Preloads the bundle that the game's screens share.
class InitialAssetsPreloader : public Halvik::InitialAssetsPreloader {
 public:
  InitialAssetsPreloader(std::shared_ptr<IFileIdToAssetConverter> converter, std::shared_ptr<EventsHub> eventsHub,
                         ICoroutineRunner& runner, const std::shared_ptr<ILogger>& logger)
      : Halvik::InitialAssetsPreloader(std::move(converter), std::move(eventsHub), runner, logger) {}

 private:
  AssetList GetAssetsToPreload() const override {
    // The name is converted when the list is asked for, not in the constructor, so the result
    // follows the catalogue of that moment.
    return {std::make_shared<AssetToPreload>(Converter->Convert("ui_shared"), true)};
  }
};

class InitialAssetsPreloaderGenerator : public Halvik::InitialAssetsPreloaderGenerator {
  friend struct InitialAssetsPreloaderGeneratorType;

  std::shared_ptr<IFileIdToAssetConverter> GetConverter() override { return _converter->GetConverter(); }
  void Create(ServiceLocator& serviceLocator, std::shared_ptr<IFileIdToAssetConverter> converter,
              std::shared_ptr<EventsHub> eventsHub, ICoroutineRunner& runner,
              const std::shared_ptr<ILogger>& logger) override {
    // The type is given explicitly because services are looked up by it: StartAssets asks for the
    // framework's class and does not know the one derived here.
    serviceLocator.AddService<Halvik::InitialAssetsPreloader>(
        std::make_shared<InitialAssetsPreloader>(std::move(converter), std::move(eventsHub), runner, logger));
  }

  Ref<AssetsLoaderGenerator> _converter;
};

TYPE(InitialAssetsPreloaderGenerator, Halvik::InitialAssetsPreloaderGenerator) {
  Field("_converter", &InitialAssetsPreloaderGenerator::_converter);
}

}  // namespace Zemlo
