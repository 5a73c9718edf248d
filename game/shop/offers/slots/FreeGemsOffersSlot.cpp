/*
 * Shows a free gem offer that can either be claimed now or is waiting for the next daily reload.
 * Setup redraws the slot and remembers whether the offer could be bought, so that the next Setup
 * can tell that it has just been taken. Refresh redraws only the price, and Buy claims the offer
 * through OfferPurchases.
 */
#include "game/shop/offers/slots/FreeGemsOffersSlot.h"

#include <utility>

#include "engine/ui/graphic/Label.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/panels/PurchaseGuard.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/shop/Offers.h"
#include "game/shop/offers/purchases/OfferPurchases.h"

namespace Zemlo {

TYPE(FreeGemsOffersSlot, Component) {
  Field("_gemsAmount", &FreeGemsOffersSlot::_gemsAmount);
  Field("_price", &FreeGemsOffersSlot::_price);
  Field("_priceLoading", &FreeGemsOffersSlot::_priceLoading).Optional();
  Field("_image", &FreeGemsOffersSlot::_image);
  Field("_timer", &FreeGemsOffersSlot::_timer);
  Field("_timerSwitch", &FreeGemsOffersSlot::_timerSwitch);
  Field("_buttonSwitch", &FreeGemsOffersSlot::_buttonSwitch);
  Field("_guard", &FreeGemsOffersSlot::_guard);
  Handler("Buy", &FreeGemsOffersSlot::Buy);
}

void FreeGemsOffersSlot::Setup(const std::shared_ptr<Logic::Offer>& offer) {
  _offer = offer;
  // Without an offer the whole slot is hidden, and the stored null makes Buy do nothing.
  ChangeActive(&Host(), offer != nullptr);
  if (!offer) return;
  const auto& reward = offer->Data->Reward;
  _gemsAmount->SetText(reward ? reward->Gems.Value() : 0);
  _image->LoadAssetAsync(offer->GraphicAssetId());
  const Root& root = Live();
  // Counts to the player's daily reload and not to the end of the offer. Without a player the
  // target is 0.
  _timer->SetTimer(GameServices::GetCurrentTimestamp, root.Player ? root.Player->DailyReloadTimestamp.Value() : 0);
  // The exchange below stores this value and returns the previous one, so the guard restarts only
  // on a change from true to false. A slot first set up with a gift already taken starts from
  // false and leaves the guard alone.
  const bool canBeBought = offer->CanBeBought();
  _timerSwitch->SetState(!canBeBought);
  _buttonSwitch->SetState(canBeBought);
  // The second tap of a pair is no attempt to take the gift again.
  if (std::exchange(_couldBeBought, canBeBought) && !canBeBought) _guard->Restart();
  OfferPurchases::OnPricesKnown(this, &FreeGemsOffersSlot::Refresh);
  Refresh();
}

void FreeGemsOffersSlot::Refresh() {
  const OfferPrice price = OfferPurchases::PriceOf(_offer.get());
  _price->SetText(price.Text);
  SetStateSafe(_priceLoading, price.IsKnown);
}

void FreeGemsOffersSlot::Buy() {
  if (!_offer || !OfferPurchases::IsOnSale(*_offer) || !OfferPurchases::IsInStock(*_offer)) return;
  // An offer with a price is not sold from this slot, even if it passes the checks.
  if (_offer->IsFree()) OfferPurchases::ClaimFree(_offer, Host().Rect().WorldPosition());
}

}  // namespace Zemlo
