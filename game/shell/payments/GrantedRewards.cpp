/*
 * Looks up the offer's id among the live granted rewards and falls back to the offer's own.
 */
#include "game/shell/payments/GrantedRewards.h"

#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/shop/Offers.h"

namespace Zemlo {

Configs GrantedRewards(const Logic::Offer& offer) {
  const auto granted = GetOrDefault(Live().OfferRewards, offer.Id());
  return granted ? granted->Get() : offer.GetRewards();
}

}  // namespace Zemlo
