#include "game/flow/shop/ShopActions.h"

#include "engine/base/Format.h"
#include "game/net/ShopRequests.h"
#include "parts/core/controller/PlayerConsoleMessage.h"

namespace Zemlo {

void ShopActions::DownloadOffers(Done onFinish) {
  Send(Messages::OfferGetOffersMessage(), std::move(onFinish));
}

void ShopActions::BuyShopProduct(std::int64_t productId, Settled onFinish) {
  if (productId != 0) {
    Send(Messages::PlayerShopBuyMessage(productId), std::move(onFinish));
    return;
  }
  Warn("cannot buy shop product with id 0");
  if (onFinish) onFinish({});
}

void ShopActions::BuyFreeOffer(std::int64_t offerId, Settled onFinish) {
  if (offerId > 0) Send(Messages::BuyFreeOfferMessage(offerId), std::move(onFinish));
}

Promise<ServerAnswer> ShopActions::FakeBuyOffer(std::int64_t offerId) {
  return Send(PlayerConsoleMessage(Format("buyoffer {0}", offerId)));
}

}  // namespace Zemlo
