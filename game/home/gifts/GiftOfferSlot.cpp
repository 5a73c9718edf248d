#include "game/home/gifts/GiftOfferSlot.h"

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/config/shop/StaticShops.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/shop/Offer.h"
#include "game/flow/shop/ShopActions.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "parts/core/counters/HeldUpdate.h"
#include "parts/core/counters/PlayerStats.h"

namespace Zemlo {

TYPE(GiftOfferSlot, Component) {
  Field("_price", &GiftOfferSlot::_price);
  Field("_energyValue", &GiftOfferSlot::_energyValue);
  Field("_genericTimerBehaviour", &GiftOfferSlot::_genericTimerBehaviour);
  Handler("Buy", &GiftOfferSlot::Buy);
}

namespace {

std::int64_t EnergyOf(const StaticShopProduct& product) {
  return product.Rewards ? product.Rewards->Energy.Value() : 0;
}

}  // namespace

void GiftOfferSlot::Setup(std::shared_ptr<ShopProduct> product) {
  _energyPromoOffer = std::move(product);
  if (!_energyPromoOffer) {
    _price->SetText("");
    _energyValue->SetText("");
    _genericTimerBehaviour->StopAndHideTimer();
    return;
  }
  _price->SetText(_energyPromoOffer->Product->GemsPrice.Value());
  _energyValue->SetText(EnergyOf(*_energyPromoOffer->Product));
  _genericTimerBehaviour->SetTimer(GameServices::GetCurrentTimestamp, _energyPromoOffer->EndTimestamp());
}

void GiftOfferSlot::Buy() {
  const Root* root = GameServices::Data();
  const Gameplay* game = GameServices::Game();
  if (!_energyPromoOffer || root == nullptr || game == nullptr || _isBuying) return;
  const StaticShopProduct& product = *_energyPromoOffer->Product;
  if (root->Player && root->Player->Gems.IsSent() && root->Player->Gems.Value() < product.GemsPrice.Value()) {
    ErrorNotifier::ShowAlert("I_NOT_ENOUGH_GEMS");
    return;
  }
  if (!_energyPromoOffer->IsActive(GameServices::GetCurrentTimestamp())) {
    ErrorNotifier::ShowAlert("I_OFFER_NOT_ACTIVE");
    return;
  }
  Services::Log()->Info(Format("buying energy {0} for: {1}", EnergyOf(product), product.GemsPrice.Value()));
  _isBuying = true;
  const auto onAnswered = [this](RequestOutcome outcome) {
    _isBuying = false;
    if (!outcome) return;
    HeldUpdate<EnergyUpdateDelay, EnergyUpdateExecute>(*outcome.Answer).Release(Host().Rect().WorldPosition());
  };
  game->ShopActions->BuyShopProduct(product.Id.Value(), WhileAlive(this, onAnswered));
}

}  // namespace Zemlo
