#pragma once

#include <memory>

#include "engine/scene/Component.h"
#include "framework/assets/catalogue/IFileIdToAssetConverter.h"
#include "framework/core/ILogger.h"

namespace Halvik {

class EventsHub;
class ICoroutineRunner;
class ServiceLocator;

// Creates the InitialAssetsPreloader service when it starts.
class InitialAssetsPreloaderGenerator : public Component {
 protected:
  void Start() override;

  virtual std::shared_ptr<IFileIdToAssetConverter> GetConverter() = 0;
  // Constructs the game's preloader and registers it.
  virtual void Create(ServiceLocator& serviceLocator, std::shared_ptr<IFileIdToAssetConverter> converter,
                      std::shared_ptr<EventsHub> eventsHub, ICoroutineRunner& runner,
                      const std::shared_ptr<ILogger>& logger) = 0;
};

}  // namespace Halvik
