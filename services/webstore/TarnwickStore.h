#pragma once

#include <cstdint>
#include <memory>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "services/webstore/ITarnwickStoreDelegate.h"

namespace Halvik {

class OfferReceiver;
class ServiceLocator;

// Links the game with the web store: logs the player in there and collects what was bought.
class TarnwickStore : public ICustomService {
 public:
  // Registers a new store as the service TarnwickStore. The delegate must live as long as frames run.
  static void Create(ServiceLocator& services, ITarnwickStoreDelegate& game);
  TarnwickStore(ServiceLocator& services, ITarnwickStoreDelegate& game);

  std::int32_t OffersToCollectCount() const;

 private:
  std::shared_ptr<OfferReceiver> _offerReceiver;
};

// Creates the web store when it starts. The game derives from it and implements the delegate.
class TarnwickStoreInitializer : public Component, public ITarnwickStoreDelegate {
 protected:
  void Start() override;
};

}  // namespace Halvik
