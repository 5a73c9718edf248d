#include "services/webstore/OfferReceiver.h"

#include "framework/core/ServiceLocator.h"
#include "framework/net/IsRefusal.h"
#include "framework/net/SendRequest.h"
#include "services/webstore/ExternalShop.h"
#include "services/webstore/WebStoreRequests.h"

namespace Halvik {

std::int32_t OfferReceiver::GetOffersToReceiveCount() const {
  Data::Root* root = _game.GetDataRoot();
  if (root == nullptr) {
    _services.Logger->Error("data root does not implement IExternalShop interface");
    return 0;
  }
  const auto& shop = root->Get<ExternalShop>();
  return shop ? shop->OffersCount.Value() : 0;
}

void OfferReceiver::Tick() {
  if (_collection || _services.TimestampGenerator->GetSecondsFromStartup() < _nextAttempt) return;
  if (!_game.IsPlayerLoggedIn()) {
    _refusedCount.reset();
    return;
  }
  const std::int32_t count = GetOffersToReceiveCount();
  if (count > 0 && count != _refusedCount && _game.CanShowExternalOffer()) Collect();
}

void OfferReceiver::Collect() {
  if (const auto previous = _game.GetExternalShopOffer()) previous->Clear();
  const Collection* collection = &_collection.emplace();
  const auto retryLater = [this](const std::exception_ptr& error) {
    if (IsRefusal(error)) _refusedCount = GetOffersToReceiveCount();
    _nextAttempt = _services.TimestampGenerator->GetSecondsFromStartup() + WebStoreRetrySeconds;
    _collection.reset();
  };
  SendRequest<PlayerCollectStorePurchaseMessage>().Then(collection, [this] { ShowRewards(); }).Catch(this, retryLater);
}

void OfferReceiver::ShowRewards() {
  const auto offer = _game.GetExternalShopOffer();
  const Promise<> shown = offer ? _game.ShowOfferRewards(offer) : Promise<>::Resolved();
  shown.Finally(&*_collection, [this] { _collection.reset(); });
}

}  // namespace Halvik
