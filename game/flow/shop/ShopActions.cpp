/*
 * Sends shop requests and ties the caller's callback, where there is one, to the answer.
 */
#include "game/flow/shop/ShopActions.h"

#include "engine/base/Format.h"
#include "game/net/ShopRequests.h"
#include "parts/core/controller/PlayerConsoleMessage.h"

namespace Zemlo {

void ShopActions::DownloadOffers(Done onFinish) {
  AttachCallback(SendRequest<Messages::OfferGetOffersMessage>(), std::move(onFinish));
}

void ShopActions::BuyShopProduct(std::int64_t productId, Settled onFinish) {
  if (productId == 0) Warn("cannot buy shop product with id 0");
  // Zero takes the NotSent branch, so `onFinish` is still attached to a promise and both cases
  // share one path.
  AttachCallback(productId == 0 ? NotSent() : SendRequest<Messages::PlayerShopBuyMessage>(productId),
                 std::move(onFinish));
}

void ShopActions::BuyFreeOffer(std::int64_t offerId, Settled onFinish) {
  // For an id of 0 or less nothing is sent and `onFinish` is not called.
  if (offerId > 0) AttachCallback(SendRequest<Messages::BuyFreeOfferMessage>(offerId), std::move(onFinish));
}

Promise<ServerAnswer> ShopActions::FakeBuyOffer(std::int64_t offerId) {
  return SendRequest<PlayerConsoleMessage>(Format("buyoffer {0}", offerId));
}

}  // namespace Zemlo
