/*
 * Checks, confirms and carries out the purchase of energy for gems. The steps are separate: Buy
 * makes none of the checks and asks nothing, so a caller runs IsOnSale, IsAffordable and Confirm
 * before it. The refusals and the successful purchase are reported through ErrorNotifier.
 */
#include "game/shell/payments/GemPurchases.h"

#include <algorithm>
#include <memory>

#include "game/config/shop/StaticShops.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/shop/Offer.h"
#include "game/flow/shop/ShopActions.h"
#include "game/shell/contracts/configs/ConfirmPanelConfig.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/GameSettingsAccess.h"
#include "parts/core/counters/HeldUpdate.h"
#include "parts/core/counters/PlayerStats.h"

namespace Zemlo {

// A product without rewards counts as zero energy.
std::int64_t EnergyIn(const StaticShopProduct& product) {
  return product.Rewards ? product.Rewards->Energy.Value() : 0;
}

bool GemPurchases::IsOnSale(const ShopProduct& product) {
  if (product.IsActive(GameServices::GetCurrentTimestamp())) return true;
  ErrorNotifier::ShowAlert("I_OFFER_NOT_ACTIVE");
  return false;
}

bool GemPurchases::IsAffordable(const ShopProduct& product) {
  const Player* me = Live().Player.get();
  const Primitive<std::int64_t>& price = product.Product->GemsPrice;
  // Only known numbers can refuse. If the balance or the price has not been sent, the product
  // passes. At a price of 50, a balance of 50 passes and 49 does not. Without a player the answer
  // is no.
  if (me != nullptr && (!me->Gems.IsSent() || !price.IsSent() || me->Gems.Value() >= price.Value())) return true;
  ErrorNotifier::ShowAlert("I_NOT_ENOUGH_GEMS");
  return false;
}

void GemPurchases::Confirm(const ShopProduct& product, std::function<void()> buy) {
  // A product that is not in this list is bought at once, without a popup.
  const auto& idsToConfirm = FindStaticGameSettings()->EnergyShopAlertPopupIds();
  if (std::ranges::count(idsToConfirm, product.Product->Id.Value()) == 0) {
    buy();
    return;
  }
  const auto onAnswer = [buy = std::move(buy)](bool isConfirmed) {
    if (isConfirmed) buy();
  };
  PanelsManager::Show(PanelType::Confirm, std::make_shared<ConfirmPanelConfig>(onAnswer, "T_ENERGY_SHOP_ALERT_POPUP"));
}

// A call during a running purchase returns without calling onEnded.
void GemPurchases::Buy(const ShopProduct& product, Vector2 from, std::function<void(bool)> onEnded) {
  static std::weak_ptr<int> running;  // held by the callback, so it also ends if that is dropped
  if (!running.expired()) return;
  const auto purchase = std::make_shared<int>();
  running = purchase;
  // Read now, because the callback runs after the call and must not rely on the product reference.
  const std::int64_t energy = EnergyIn(*product.Product), price = product.Product->GemsPrice.Value();
  Services::Log()->Info(Format("buying energy {0} for: {1}", energy, price));
  const auto onSettled = [purchase, energy, price, from, onEnded](RequestOutcome outcome) {
    if (outcome) {
      HeldUpdate<EnergyUpdateDelay, EnergyUpdateExecute>(*outcome.Answer).Release(from);
      ErrorNotifier::ShowAlert("I_ENERGY_BOUGHT", energy, price);
    }
    // Runs after a failure too, with false.
    if (onEnded) onEnded(outcome);
  };
  GameServices::Game()->ShopActions->BuyShopProduct(product.Product->Id.Value(), onSettled);
}

}  // namespace Zemlo
