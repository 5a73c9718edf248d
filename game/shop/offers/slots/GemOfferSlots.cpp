/*
 * Builds the list of gem offers, with one slot for each and a template chosen by the offer's type.
 * GemOfferSlots::Setup takes the offers from PlayerOffers, sorts them by price and passes them to
 * RebuildSlots, which gets a callback to fill a slot and one to choose its template. Each slot
 * draws its offer and updates the price when the store knows it. A tap goes on to
 * OfferPurchases::Buy.
 */
#include "game/shop/offers/slots/GemOfferSlots.h"

#include "engine/ui/graphic/Label.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/shop/PlayerOffers.h"
#include "game/model/shop/Offers.h"
#include "game/shell/utils/GameSettingsAccess.h"
#include "game/shell/utils/TextSetterExtensions.h"
#include "game/shop/offers/purchases/OfferPurchases.h"
#include "parts/view/loading/AssetImageLoader.h"

namespace Zemlo {

TYPE(RibbonTextConfig, void) {
  Field("OfferType", &RibbonTextConfig::OfferType);
  Field("RibbonTextTag", &RibbonTextConfig::RibbonTextTag);
}

TYPE(GemsOfferSlot, Component) {
  Field("_isOfferReplaced", &GemsOfferSlot::_isOfferReplaced);
  Field("_isAmountReplaced", &GemsOfferSlot::_isAmountReplaced);
  Field("_ribbonActive", &GemsOfferSlot::_ribbonActive);
  Field("_priceLoaded", &GemsOfferSlot::_priceLoaded);
  Field("_gemsAmount", &GemsOfferSlot::_gemsAmount);
  // A template may leave out the optional parts, so each use has to allow for a missing one.
  Field("_ribbon", &GemsOfferSlot::_ribbon).Optional();
  Field("_oldAmount", &GemsOfferSlot::_oldAmount).Optional();
  Field("_amountDiff", &GemsOfferSlot::_amountDiff).Optional();
  Field("_price", &GemsOfferSlot::_price);
  Field("_image", &GemsOfferSlot::_image);
  Field("_foreground", &GemsOfferSlot::_foreground).Optional();
  Field("_timer", &GemsOfferSlot::_timer).Optional();
  Field("_ribbonTextConfigs", &GemsOfferSlot::_ribbonTextConfigs);
  // Two templates must not share a number, or GemOffersTemplateComparison takes a slot of one for
  // a slot of the other.
  Field("_templateId", &GemsOfferSlot::_templateId);
  Handler("Buy", &GemsOfferSlot::Buy);
}

TYPE(OfferTemplateConfig, void) {
  Field("OfferType", &OfferTemplateConfig::OfferType);
  Field("Template", &OfferTemplateConfig::Template);
}

TYPE(GemOfferSlots, SlotsWithDifferentTemplates) {
  // Used for each offer whose type has no template of its own.
  Field("_defaultTemplate", &GemOfferSlots::_defaultTemplate);
  Field("_customTemplateConfigs", &GemOfferSlots::_customTemplateConfigs);
}

namespace {

std::uint64_t GemsIn(const Model::Offer* offer) {
  // Covers a missing offer and a missing reward alike, so Setup can pass the replaced offer
  // without testing it.
  return offer == nullptr || !offer->Reward ? 0 : offer->Reward->Gems.Value();
}

}  // namespace

void GemsOfferSlot::Setup(const std::shared_ptr<Logic::Offer>& offer) {
  _offer = offer;
  const std::uint64_t gems = GemsIn(offer->Data.get());
  const std::uint64_t oldGems = GemsIn(offer->ReplacedOffer.get());
  // The two flags can differ: an offer that replaces one without gems sets the first and not the
  // second.
  _isOfferReplaced = offer->ReplacedOffer != nullptr;
  _isAmountReplaced = oldGems != 0;
  _gemsAmount->SetText(gems);
  // The amounts are unsigned, so 80 gems replacing 100 would wrap around to a huge number. The
  // test gives 0 there, while 120 replacing 100 gives 20. With nothing replaced, the difference is
  // the whole amount.
  SafeSetText(_amountDiff, gems > oldGems ? gems - oldGems : 0);
  if (_oldAmount) {
    _oldAmount->SetText(oldGems);
    ChangeActive(&_oldAmount->Host(), oldGems != 0);
  }
  _image->Setup(offer->Data->AssetSmallId.Value());
  if (_foreground) _foreground->Setup(offer->ForegroundAssetId());
  if (_timer) _timer->SetTimer(GameServices::GetCurrentTimestamp, offer->EndTimestamp());
  ShowRibbon();
  OfferPurchases::OnPricesKnown(this, &GemsOfferSlot::RefreshPrice);
  // Shows at once what is known now. If the store is not ready, the subscription above brings the
  // price later.
  RefreshPrice();
}

void GemsOfferSlot::ShowRibbon() {
  if (!_ribbon) return;
  // The first entry for the offer's type wins, and a type without an entry turns the ribbon off.
  const auto config = std::ranges::find(_ribbonTextConfigs, _offer->Type(), &RibbonTextConfig::OfferType);
  _ribbonActive = config != _ribbonTextConfigs.end();
  if (!_ribbonActive) return;
  _ribbon->ShowTag(config->RibbonTextTag);
}

void GemsOfferSlot::RefreshPrice() {
  const OfferPrice price = OfferPurchases::PriceOf(_offer.get());
  _price->SetText(price.Text);
  _priceLoaded = price.IsKnown;
}

void GemsOfferSlot::Buy() {
  OfferPurchases::Buy(_offer, Host().Rect().WorldPosition());
}

// Recognizes the slots of one template by their number.
class GemOffersTemplateComparison : public Component, public ITemplateComparison {
 public:
  bool AreEqual(const Component* spawnedObj, const Component* slotTemplate) const override {
    // A component that is not a GemsOfferSlot gives null here, and so never matches.
    const auto* spawned = dynamic_cast<const GemsOfferSlot*>(spawnedObj);
    const auto* wanted = dynamic_cast<const GemsOfferSlot*>(slotTemplate);
    return spawned != nullptr && wanted != nullptr && spawned->TemplateId() == wanted->TemplateId();
  }
};

TYPE(GemOffersTemplateComparison, Component) {}

GemsOfferSlot* GemOfferSlots::TemplateFor(const Logic::Offer& offer) const {
  // An entry without a template is passed over, so a later entry of the same type or the default
  // is used instead of a null.
  const auto custom = std::ranges::find_if(_customTemplateConfigs, [&](const OfferTemplateConfig& config) {
    return config.Template && config.OfferType == offer.Type();
  });
  return custom == _customTemplateConfigs.end() ? _defaultTemplate.Get() : custom->Template.Get();
}

void GemOfferSlots::Setup() {
  // This is a copy, so sorting it leaves the order in PlayerOffers as it is.
  PlayerOffers::List offers = GameServices::Game()->PlayerOffers->GemOffers.Get();
  const int direction = IsSettingOn(&StaticGameSettings::ReverseShopOffersOrder) ? -1 : 1;
  // Negating the price reverses the order: 5, 1, 3 becomes 1, 3, 5, or 5, 3, 1 with the setting
  // on. The sort is stable, so offers of equal price keep their given order in both directions,
  // which would not hold if the sorted list were simply turned around.
  std::ranges::stable_sort(offers, {}, [&](const auto& offer) { return direction * offer->Price(); });
  const auto at = [&](int index) -> const PlayerOffers::Offer& { return offers[static_cast<std::size_t>(index)]; };
  // The callbacks refer to the local list, so they may be called only while this method runs. Both
  // use the same index, which keeps each offer together with the template chosen for it.
  RebuildSlots<GemsOfferSlot>(
      static_cast<int>(offers.size()), [&](GemsOfferSlot& slot, int index) { slot.Setup(at(index)); },
      [&](int index) { return TemplateFor(*at(index)); });
}

}  // namespace Zemlo
