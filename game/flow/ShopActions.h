#pragma once

#include <cstdint>

#include "game/flow/Actions.h"

namespace Zemlo {

// What costs nothing, or the game's own money. Real purchases go through the store.
class ShopActions : public Actions {
 public:
  using Actions::Actions;

  void DownloadOffers(Done onFinish);
  void BuyShopProduct(std::int64_t productId, Finished onFinish);
  void BuyFreeOffer(std::int64_t offerId, Finished onFinish);
  Promise<> FakeBuyOffer(std::int64_t offerId);  // in the place of the store, for developers and public tests
};

}  // namespace Zemlo
