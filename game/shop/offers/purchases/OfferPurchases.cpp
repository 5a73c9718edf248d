/*
 * Carries an offer from its price to the popup with its rewards. A free offer is claimed by a
 * request through ShopActions, any other is paid through the store client, and both answer later
 * through callbacks. Pay, ClaimFree and Acquire share one lock from BeginPurchase, which their
 * callbacks hold. These three do not check whether the offer can be bought, so callers ask
 * IsOnSale and IsInStock first, as Buy does.
 */
#include "game/shop/offers/purchases/OfferPurchases.h"

#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/shop/ShopActions.h"
#include "game/model/Root.h"
#include "game/model/shop/Offers.h"
#include "game/shell/contracts/HeldRewards.h"
#include "game/shell/contracts/configs/RewardsPopupConfig.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/payments/GrantedRewards.h"
#include "game/shell/payments/PurchaseRewards.h"
#include "game/shell/payments/UnseenPurchases.h"

namespace Zemlo {

namespace {

// Held by the callbacks of the running purchase, so it also ends if they are dropped.
struct RunningPurchase {};

// Returns null if another purchase is running.
std::shared_ptr<RunningPurchase> BeginPurchase() {
  // Only a weak pointer is kept here, so the lock opens by itself when the last callback that
  // holds the purchase is destroyed. A shared pointer would keep it closed for good after the
  // first purchase.
  static std::weak_ptr<RunningPurchase> running;
  if (!running.expired()) return nullptr;
  auto purchase = std::make_shared<RunningPurchase>();
  running = purchase;
  return purchase;
}

// What the verdict on a payment has granted.
HeldRewards PushedRewards(const Logic::Offer& offer) {
  const Configs rewards = GrantedRewards(offer);
  return HeldRewards::Pushed({rewards.begin(), rewards.end()});
}

// Energy, experience and gems are seen flying to their counters. Items have none.
bool HasItems(const Logic::Offer& offer) {
  // One item is enough: 100 gems together with an item count as having items, and 100 gems alone
  // do not.
  return std::ranges::any_of(
      offer.GetRewards(), [](const auto& reward) { return dynamic_cast<const ItemConfig*>(reward.get()) != nullptr; });
}

void Call(const std::function<void()>& action) {
  if (action) action();
}

}  // namespace

OfferPrice OfferPurchases::PriceOf(const Logic::Offer* offer) {
  // Lets views pass an offer that may not exist. They get an empty text and a price that is not
  // known.
  if (offer == nullptr) return {};
  if (offer->IsFree())
    return {.Text = ClientStringsExt::Translate(offer->CanBeBought() ? "B_FREE" : "B_COLLECTED"), .IsKnown = true};
  auto* store = FindService<IStoreClient>();
  const std::string id = offer->StoreProductId();
  // A price needs a store, a product id and a product under that id. If one is missing, the price
  // counts as not known yet.
  const StoreProduct* product = store == nullptr || id.empty() ? nullptr : store->GetProduct(id);
  return product == nullptr ? OfferPrice() : OfferPrice{.Text = product->FormattedPrice, .IsKnown = true};
}

bool OfferPurchases::IsOnSale(const Logic::Offer& offer) {
  // Failing has a visible effect, an alert, so this is meant for a player's tap and not for
  // drawing a view.
  if (offer.IsActive(GameServices::GetCurrentTimestamp())) return true;
  ErrorNotifier::ShowAlert("I_OFFER_NOT_ACTIVE");
  return false;
}

bool OfferPurchases::IsInStock(const Logic::Offer& offer) {
  if (offer.CanBeBought()) return true;
  ErrorNotifier::ShowAlert("I_OFFER_LIMIT_REACHED");
  return false;
}

void OfferPurchases::Pay(const std::shared_ptr<Logic::Offer>& offer, PaidEvents events) {
  const auto purchase = BeginPurchase();
  // If another purchase is running, none of the events is called.
  if (!purchase) return;
  // The verdict can come much later, so the rewards are read from a copy made now and not from the
  // shared offer.
  const auto bought = offer->Copy();
  const auto onVerdict = [purchase, bought, events](const PaymentStatusPtr& verdict) {
    if (verdict->IsOk()) {
      ShowRewards(*bought, PushedRewards(*bought), events.OnRewardsClosed);
    } else {
      Call(events.OnRefused);
    }
  };
  // A refused payment still arrives through Then, with a status that is not OK. Catch handles the
  // case where no verdict was reached. Both handlers hold the purchase, and so the lock.
  const Promise<PaymentStatusPtr> verdict = FindService<IStoreClient>()->Buy(offer);
  verdict.Then(onVerdict);
  verdict.Catch([purchase, events] { Call(events.OnFailed); });
}

void OfferPurchases::ClaimFree(const std::shared_ptr<Logic::Offer>& offer, Vector2 from, Ended onEnded) {
  const auto purchase = BeginPurchase();
  if (!purchase) return;
  // Calling an empty std::function throws, so a missing callback is replaced by one that does
  // nothing.
  if (!onEnded) onEnded = [](bool) {};
  GameServices::Game()->ShopActions->BuyFreeOffer(
      offer->Id(), [purchase, offer, from, onEnded](RequestOutcome outcome) {
        // With items, the popup holds the rewards, and success is reported only when it closes.
        // Otherwise the rewards are released at once from the given position, and a failed request
        // just reports false.
        if (outcome && HasItems(*offer)) {
          ShowRewards(*offer, HeldRewards(*outcome.Answer), [onEnded] { onEnded(true); });
          return;
        }
        if (outcome) HeldRewards(*outcome.Answer).Release(from);
        onEnded(outcome);
      });
}

void OfferPurchases::Acquire(const std::shared_ptr<Logic::Offer>& offer, Bought onBought) {
  const auto purchase = BeginPurchase();
  if (!purchase) return;
  if (offer->IsFree()) {
    // After a failure nothing is called. The lock goes with the callback.
    GameServices::Game()->ShopActions->BuyFreeOffer(offer->Id(), [purchase, onBought](RequestOutcome outcome) {
      if (outcome) onBought(HeldRewards(*outcome.Answer));
    });
    return;
  }
  const Promise<PaymentStatusPtr> verdict = FindService<IStoreClient>()->Buy(offer);
  verdict.Then([purchase, offer, onBought](const PaymentStatusPtr& status) {
    if (status->IsOk()) onBought(PushedRewards(*offer));
  });
  // Ignores the failure, since onBought reports successes only, but shares in holding the lock
  // like the handler above.
  verdict.Catch([purchase] {});
}

void OfferPurchases::ShowRewards(const Logic::Offer& offer, HeldRewards held, std::function<void()> onClosed) {
  const Promise<PanelEnd> popup =
      PurchaseRewards::Show(GrantedRewards(offer), offer.IsFree() ? "T_SPECIAL_GIFT" : "T_YOUR_PURCHASE",
                            {.Priority = std::nullopt, .Held = std::move(held)});
  // The same promise serves twice: it tells UnseenPurchases which popup shows this offer, and it
  // runs onClosed when the popup ends.
  UnseenPurchases::ShownIn(offer.Id(), popup);
  popup.Then([onClosed = std::move(onClosed)] {
    if (onClosed) onClosed();
  });
  // Set as soon as the popup is requested, without waiting for it to close.
  GameServices::LocalData()->ShowGuildRecommendationPanel = true;
}

void OfferPurchases::Buy(const std::shared_ptr<Logic::Offer>& offer, Vector2 from) {
  if (!offer) return;
  // Sent before the checks, so taps on offers that have ended or are sold out are reported too.
  offer->SendBiOfferClickMessage();
  if (!IsOnSale(*offer) || !IsInStock(*offer)) return;
  if (offer->IsFree()) {
    ClaimFree(offer, from);
  } else {
    Pay(offer);
  }
}

}  // namespace Zemlo
