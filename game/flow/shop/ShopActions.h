#pragma once

#include <cstdint>

#include "game/flow/Actions.h"

namespace Zemlo {

// Free offers and purchases with in-game currency. Real-money purchases go through the store.
class ShopActions : public Actions {
 public:
  using Actions::Actions;

  void DownloadOffers(Done onFinish);
  void BuyShopProduct(std::int64_t productId, Settled onFinish);
  void BuyFreeOffer(std::int64_t offerId, Settled onFinish);
  Promise<ServerAnswer> FakeBuyOffer(std::int64_t offerId);  // bypasses the store; for development and public tests
};

}  // namespace Zemlo
