#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/math/Vector2.h"
#include "framework/core/FindService.h"
#include "game/flow/shop/Offer.h"
#include "game/shell/contracts/HeldRewards.h"
#include "services/payments/IStoreClient.h"

namespace Zemlo {

// An offer's price, ready to show.
struct OfferPrice {
  std::string Text;
  bool IsKnown = false;  // false until the store has reported its products
};

// Buys what the shop offers. Only one purchase runs at a time: a second tap does nothing until the first has ended.
class OfferPurchases {
 public:
  OfferPurchases() = delete;

  static OfferPrice PriceOf(const Logic::Offer* offer);
  // Calls `refresh` when the store knows its prices. Subscribing again has no effect.
  template <class TView>
  static void OnPricesKnown(TView* view, void (TView::*refresh)()) {
    if (auto* store = FindService<IStoreClient>()) store->InitializedEvent().Subscribe({view, refresh});
  }

  // If the offer cannot be bought, these tell the player why and return false.
  static bool IsOnSale(const Logic::Offer& offer);
  static bool IsInStock(const Logic::Offer& offer);

  // All are optional.
  struct PaidEvents {
    std::function<void()> OnRewardsClosed;  // the player has seen what was bought
    std::function<void()> OnRefused;        // by the server, after the payment
    std::function<void()> OnFailed;         // nothing was paid, or the payment could not be verified yet
  };
  // Lets the player pay for the offer and shows its rewards.
  static void Pay(const std::shared_ptr<Logic::Offer>& offer, PaidEvents events = {});

  using Ended = std::function<void(bool isSuccess)>;
  // Energy, experience and gems fly to their counters from a position on the screen. An offer with anything else shows
  // its rewards like a paid one, and ends when the player has seen them.
  static void ClaimFree(const std::shared_ptr<Logic::Offer>& offer, Vector2 from, Ended onEnded = {});

  // Claims a free offer or pays for any other, for views that show the purchase themselves. `onBought` is called only
  // after a success. The counters change when it releases them.
  using Bought = std::function<void(HeldRewards held)>;
  static void Acquire(const std::shared_ptr<Logic::Offer>& offer, Bought onBought);
  // Shows what an offer has granted. The counters change when the player closes the popup.
  static void ShowRewards(const Logic::Offer& offer, HeldRewards held, std::function<void()> onClosed = {});

  // Claims a free offer or pays for any other, if it can be bought.
  static void Buy(const std::shared_ptr<Logic::Offer>& offer, Vector2 from);
};

}  // namespace Zemlo
