/*
 * Fills a slot that sells energy for gems and leads the player through buying it. Setup stores the
 * product and draws it, and until then a tap does nothing. Buy checks the product and asks for
 * confirmation, then BuyInternal checks again and hands the purchase to GemPurchases.
 */
#include "game/shop/offers/slots/EnergyOfferSlot.h"

#include "framework/audio/PlayAudio.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/config/shop/StaticShops.h"
#include "game/flow/GameServices.h"
#include "game/shell/payments/GemPurchases.h"
#include "parts/view/loading/AssetImageLoader.h"

namespace Zemlo {

TYPE(EnergyOfferSlot, Component) {
  Field("_energyAmount", &EnergyOfferSlot::_energyAmount);
  Field("_oldAmount", &EnergyOfferSlot::_oldAmount);
  Field("_price", &EnergyOfferSlot::_price);
  Field("_image", &EnergyOfferSlot::_image);
  Field("_timer", &EnergyOfferSlot::_timer);
  Field("_ribbon", &EnergyOfferSlot::_ribbon);
  Field("_boughtAudio", &EnergyOfferSlot::_boughtAudio).Optional();
  Handler("Buy", &EnergyOfferSlot::Buy);
}

std::int64_t ReplacedEnergyOf(const ShopProduct& product) {
  return product.ReplacedProduct ? EnergyIn(*product.ReplacedProduct->Product) : 0;
}

void EnergyOfferSlot::Setup(const std::shared_ptr<ShopProduct>& product) {
  _product = product;
  const StaticShopProduct& sold = *product->Product;
  _energyAmount->SetText(EnergyIn(sold));
  const std::int64_t oldEnergy = ReplacedEnergyOf(*product);
  _oldAmount->SetText(oldEnergy);
  // If a promotion replaces a product with 100 energy, the old amount shows 100. If it replaces
  // none, the amount is 0 and hidden.
  ChangeActive(&_oldAmount->Host(), oldEnergy > 0);
  _price->SetText(sold.GemsPrice.Value());
  _image->Setup(sold.AssetId.Value());
  _timer->SetTimer(GameServices::GetCurrentTimestamp, product->EndTimestamp());
  _ribbon->SetState(sold.IsPromo.Value());
}

void EnergyOfferSlot::Buy() {
  // Products with an id of 0 or below cannot be bought, so a tap on them is ignored.
  if (!_product || _product->Product->Id.Value() <= 0) return;
  // Checked before the question, so the player is not asked to confirm a purchase that cannot
  // happen.
  if (!GemPurchases::IsAffordable(*_product) || !GemPurchases::IsOnSale(*_product)) return;
  // The slot may show another product when the player answers.
  GemPurchases::Confirm(*_product, WhileAlive(this, [this, product = _product] { BuyInternal(*product); }));
}

void EnergyOfferSlot::BuyInternal(const ShopProduct& product) {
  product.SendBiOfferClickMessage();
  // The gems may have been spent, or the offer may have ended, while the question was open, so
  // both checks are repeated.
  if (!GemPurchases::IsAffordable(product) || !GemPurchases::IsOnSale(product)) return;
  // The sound is optional and plays only after a success.
  const auto onEnded = WhileAlive(this, [this](bool isSuccess) {
    if (isSuccess && _boughtAudio) _boughtAudio->Play();
  });
  GemPurchases::Buy(product, Host().Rect().WorldPosition(), onEnded);
}

}  // namespace Zemlo
