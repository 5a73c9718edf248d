#include "services/webstore/TarnwickStore.h"

#include "engine/base/Type.h"
#include "framework/core/ServiceLocator.h"
#include "services/webstore/LoginProvider.h"
#include "services/webstore/OfferReceiver.h"

namespace Halvik {

TYPE(TarnwickStoreInitializer, Component) {}

void TarnwickStore::Create(ServiceLocator& services, ITarnwickStoreDelegate& game) {
  services.AddService(std::make_shared<TarnwickStore>(services, game));
}

TarnwickStore::TarnwickStore(ServiceLocator& services, ITarnwickStoreDelegate& game)
    : _offerReceiver(std::make_shared<OfferReceiver>(services, game)) {
  const auto logger = services.Logger->GetWrapper("TARNWICK_STORE");
  logger->Info("creating");
  services.AddTicker(std::make_shared<LoginProvider>(services, *logger, TarnwickStoreSettings::Get(), game));
  services.AddTicker(_offerReceiver);
  if (game.GetDataRoot() == nullptr) services.Logger->Error("data root does not implements IExternalShop interface");
}

std::int32_t TarnwickStore::OffersToCollectCount() const {
  return _offerReceiver->GetOffersToReceiveCount();
}

void TarnwickStoreInitializer::Start() {
  if (Services::Initialized()) TarnwickStore::Create(*Services::Core(), *this);
}

}  // namespace Halvik
