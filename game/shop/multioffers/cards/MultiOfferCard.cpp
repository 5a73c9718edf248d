/*
 * Shows one offer of a group and handles its purchase. Setup looks up the offer and fills in
 * rewards, pictures and price; the animator gets its state separately, through SetupAnimator. A
 * purchase runs from Buy through OfferPurchases to OnOfferBought, which releases the rewards,
 * redraws the card and starts the "Buy" animation. The owner hears of it twice: at once through
 * OnBought, and through Combine when the animation has ended.
 */
#include "game/shop/multioffers/cards/MultiOfferCard.h"

#include "engine/animation/Animator.h"
#include "engine/ui/graphic/Label.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/shell/items/RebuildRewards.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/payments/UnseenPurchases.h"
#include "game/shop/multioffers/MultiOffers.h"
#include "game/shop/offers/purchases/OfferPurchases.h"

namespace Zemlo {

TYPE(MultiOfferCard, Component) {
  Field("_animator", &MultiOfferCard::_animator);
  Field("_rewards", &MultiOfferCard::_rewards).ListOf<ItemSpawner>();
  Field("_price", &MultiOfferCard::_price);
  Field("_priceLoading", &MultiOfferCard::_priceLoading);
  Field("_foreground", &MultiOfferCard::_foreground);
  Field("_background", &MultiOfferCard::_background).Optional();
  Field("_splash", &MultiOfferCard::_splash).Optional();
  Field("_isFree", &MultiOfferCard::_isFree);
  Handler("Buy", &MultiOfferCard::Buy);
  Handler("OnBoughtAnimationEnded", &MultiOfferCard::OnBoughtAnimationEnded);
  Handler("OnCloseAnimationEnded", &MultiOfferCard::OnCloseAnimationEnded);
}

void MultiOfferCard::Setup(const MultiOfferCardConfig& config) {
  _config = config;
  const MultiOffersGroupOffer* place = config.GroupOffer.get();
  _offer = place == nullptr ? nullptr : MultiOffersDataProvider::Offers()->GetOffer(place->StaticOfferId.Value());
  // A card without an offer counts as locked.
  _isLocked = !_offer || _offer->MultiOfferBlocked();

  const Configs rewards = _offer ? _offer->GetRewards() : Configs();
  RebuildRewards(*_rewards, rewards);
  const std::uint64_t picture = place == nullptr ? 0 : place->BackgroundAssetId.Value();
  _foreground->LoadAssetAsync(picture);
  if (_background) _background->LoadAssetAsync(picture);
  // Prices may become known after the setup, so RefreshPrice is registered for that moment and
  // also called now to show what there is.
  OfferPurchases::OnPricesKnown(this, &MultiOfferCard::RefreshPrice);
  RefreshPrice();
}

void MultiOfferCard::RefreshPrice() {
  const OfferPrice price = OfferPurchases::PriceOf(_offer.get());
  _price->SetText(IsSoldOut() ? ClientStringsExt::Translate("B_COLLECTED") : price.Text);
  // State 2 is sold out, 1 is free and 0 has a price. Sold out is tested first, so a free offer
  // that has been collected gives 2.
  _isFree->SetState(IsSoldOut() ? 2 : _offer && _offer->IsFree() ? 1 : 0);
  // A sold-out card shows a fixed text and need not wait for its price.
  _priceLoading->SetState(IsSoldOut() || price.IsKnown);
}

void MultiOfferCard::SetupAnimator() {
  // Nothing is remembered for later: if the animator is not running, the caller has to pass the
  // state again once it is.
  if (!_animator->IsRunning()) return;
  _animator->SetBool("isSoldOut", IsSoldOut());
  _animator->SetBool("isCurrent", !_isLocked);
}

void MultiOfferCard::SetupSplash(const std::shared_ptr<Sprite>& splash) {
  if (_splash) _splash->SetSprite(splash);
}

// Asks the offer again and leaves the card alone while it is still blocked. The animator gets its
// new flags before the "Unlock" trigger.
void MultiOfferCard::UpdateLock() {
  _isLocked = !_offer || _offer->MultiOfferBlocked();
  if (_isLocked) return;
  SetupAnimator();
  PlayAnimation("Unlock");
}

void MultiOfferCard::PlayAnimation(const std::string& trigger) {
  if (!_animator->IsRunning()) return;
  _animator->ResetTrigger(trigger);
  _animator->SetTrigger(trigger);
}

void MultiOfferCard::Buy() {
  if (!_offer) return;
  _offer->SendBiOfferClickMessage();
  // Asks the offer itself, because _isLocked is only as recent as the last Setup or UpdateLock.
  if (_offer->MultiOfferBlocked()) {
    ErrorNotifier::ShowAlert("I_MULTI_OFFER_BUY_PREVIOUS");
    return;
  }
  if (!OfferPurchases::IsOnSale(*_offer) || !OfferPurchases::IsInStock(*_offer)) return;
  OfferPurchases::Acquire(_offer, WhileAlive(this, [this](HeldRewards held) { OnOfferBought(std::move(held)); }));
}

void MultiOfferCard::OnOfferBought(HeldRewards held) {
  UnseenPurchases::Seen(_offer->Id());
  held.Release(_rewards->Host().Rect().WorldPosition());
  RefreshPrice();
  SetupAnimator();
  PlayAnimation("Buy");
  if (_config.OnBought) _config.OnBought(_config.Index);
}

void MultiOfferCard::OnBoughtAnimationEnded() {
  if (_config.Combine) _config.Combine(_config.Index);
}

void MultiOfferCard::OnCloseAnimationEnded() {
  if (_config.OnClosed) _config.OnClosed();
}

}  // namespace Zemlo
