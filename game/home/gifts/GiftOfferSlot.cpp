/*
 * Shows one promoted energy product with its price, amount and remaining time, and sells it after
 * a confirmation. Setup keeps the product that Buy later works with, and a null product turns Buy
 * into a no-op.
 */
#include "game/home/gifts/GiftOfferSlot.h"

#include "engine/scene/SceneObject.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/config/shop/StaticShops.h"
#include "game/flow/GameServices.h"
#include "game/flow/shop/Offer.h"
#include "game/shell/payments/GemPurchases.h"

namespace Zemlo {

TYPE(GiftOfferSlot, Component) {
  Field("_price", &GiftOfferSlot::_price);
  Field("_energyValue", &GiftOfferSlot::_energyValue);
  Field("_genericTimerBehaviour", &GiftOfferSlot::_genericTimerBehaviour);
  Handler("Buy", &GiftOfferSlot::Buy);
}

void GiftOfferSlot::Setup(std::shared_ptr<ShopProduct> product) {
  _energyPromoOffer = std::move(product);
  // Clears the texts and stops the timer, so nothing of the previous product stays visible.
  if (!_energyPromoOffer) {
    _price->SetText("");
    _energyValue->SetText("");
    _genericTimerBehaviour->StopAndHideTimer();
    return;
  }
  _price->SetText(_energyPromoOffer->Product->GemsPrice.Value());
  _energyValue->SetText(EnergyIn(*_energyPromoOffer->Product));
  _genericTimerBehaviour->SetTimer(GameServices::GetCurrentTimestamp, _energyPromoOffer->EndTimestamp());
}

void GiftOfferSlot::Buy() {
  if (!_energyPromoOffer) return;
  const auto mayBuy = [product = _energyPromoOffer] {
    return GemPurchases::IsAffordable(*product) && GemPurchases::IsOnSale(*product);
  };
  if (!mayBuy()) return;
  // The lambda holds its own pointer to the product, so a Setup during the dialog can't change
  // what gets bought.
  GemPurchases::Confirm(*_energyPromoOffer, WhileAlive(this, [this, mayBuy, product = _energyPromoOffer] {
    // Checked a second time because gems may be spent or the sale may end while the dialog is
    // open.
    if (mayBuy()) GemPurchases::Buy(*product, Host().Rect().WorldPosition());
  }));
}

}  // namespace Zemlo
