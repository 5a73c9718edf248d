/*
 * Turns a list of offers into promotion cards that show rewards, artwork, time left and price.
 * SpecialOfferSlots picks a template for each offer: a card filled in place, or a slot that loads
 * a whole card from the server and then runs SpecialOfferSlot::Setup on it. Both bundle loaders
 * carry OffersCount, which has to be set before a load starts because GetFileId uses it to pick
 * the file. A card can be set up again with another offer, so Setup goes through every part of it
 * anew.
 */
#include "game/shop/offers/slots/SpecialOfferSlots.h"

#include "engine/ui/graphic/Label.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/panels/PurchaseGuard.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/GameServices.h"
#include "game/model/shop/Offers.h"
#include "game/shell/help/Qmark.h"
#include "game/shell/items/LevelSpan.h"
#include "game/shell/items/RebuildRewards.h"
#include "game/shell/utils/GameSettingsAccess.h"
#include "game/shop/offers/purchases/OfferPurchases.h"
#include "parts/view/loading/AssetImageLoader.h"

namespace Zemlo {

TYPE(SpecialOfferBaseSlot, Component) {}

TYPE(SpecialOffer, Component) {
  Field("_rewards", &SpecialOffer::_rewards).Optional().ListOf<ItemSpawner>();
}

TYPE(SpecialOfferLoader, ObjectLoader) {}

TYPE(SpecialOfferSlot, SpecialOfferBaseSlot) {
  Field("_energySwitch", &SpecialOfferSlot::_energySwitch).Optional();
  Field("_gemSwitch", &SpecialOfferSlot::_gemSwitch).Optional();
  Field("_xpSwitch", &SpecialOfferSlot::_xpSwitch).Optional();
  Field("_energyAmount", &SpecialOfferSlot::_energyAmount).Optional();
  Field("_gemAmount", &SpecialOfferSlot::_gemAmount).Optional();
  Field("_xpAmount", &SpecialOfferSlot::_xpAmount).Optional();
  Field("_price", &SpecialOfferSlot::_price);
  Field("_priceLoading", &SpecialOfferSlot::_priceLoading);
  Field("_image", &SpecialOfferSlot::_image);
  Field("_specialOffer", &SpecialOfferSlot::_specialOffer).Optional();
  Field("_foreground", &SpecialOfferSlot::_foreground).Optional();
  Field("_timer", &SpecialOfferSlot::_timer);
  Field("_qmark", &SpecialOfferSlot::_qmark);
  Field("_loadingSwitch", &SpecialOfferSlot::_loadingSwitch).Optional();
  Field("_rewardsItemSlots", &SpecialOfferSlot::_rewardsItemSlots).Optional().ListOf<ItemSpawner>();
  Handler("Buy", &SpecialOfferSlot::Buy);
}

TYPE(SpecialOfferBundleLoader, ObjectLoader) {}

TYPE(SpecialOfferLoaderSlot, SpecialOfferBaseSlot) {
  Field("_loader", &SpecialOfferLoaderSlot::_loader);
}

TYPE(SpecialOfferSlots, SlotsWithDifferentTemplates) {
  Field("_slot", &SpecialOfferSlots::_slot);
  Field("_loaderSlot", &SpecialOfferSlots::_loaderSlot).Optional();
}

namespace {

// Experience may be given as a share of the player's level.
std::uint64_t ExperienceIn(const Reward& reward) {
  // An amount that was sent wins over the percentage, even if it is 0.
  if (reward.Xp.IsSent()) return reward.Xp.Value();
  // A negative result is raised to 0 before the cast, since -1 would become 18446744073709551615
  // as an unsigned number.
  return static_cast<std::uint64_t>(std::max<std::int64_t>(ExperienceOf(reward.XpPercent.Value()), 0));
}

// Both references are optional in a template, and a line that lacks one of them is left alone. An
// amount of 0 keeps the old text, because the switch hides it.
void ShowAmount(const Ref<MultiSwitch>& isShown, const Ref<TextSetter>& text, std::uint64_t amount) {
  if (!isShown || !text) return;
  if (amount != 0) text->SetText(amount);
  isShown->SetState(amount != 0);
}

}  // namespace

void SpecialOffer::Setup(const Logic::Offer& offer) {
  if (_rewards) RebuildRewards(*_rewards, offer.GetRewards());
}

std::uint64_t SpecialOfferLoader::GetFileId(const Logic::Offer& offer) const {
  return offer.GetShopImage(OffersCount, FindStaticGameSettings());
}

std::uint64_t SpecialOfferBundleLoader::GetFileId(const Logic::Offer& offer) const {
  return offer.GetShopImage(OffersCount, FindStaticGameSettings());
}

void SpecialOfferSlot::Setup(const std::shared_ptr<Logic::Offer>& offer, std::int32_t offersCount) {
  // This has to be worked out before _offer is overwritten. The first setup has no earlier offer
  // and does not count as a change.
  const bool isAnother = _offer && _offer->Id() != offer->Id();
  _offer = offer;
  // The guard restarts when the card passes to an offer with another id. A repeated setup with the
  // same offer leaves it alone.
  if (auto* guard = isAnother ? Host().GetComponent<PurchaseGuard>() : nullptr) guard->Restart();
  ShowRewards();
  LoadShopImage(offersCount);
  if (_foreground) _foreground->Setup(offer->ForegroundAssetId());
  _timer->SetTimer(GameServices::GetCurrentTimestamp, offer->EndTimestamp());
  const std::string& help = offer->Data->QmarkTag.Value();
  ChangeActive(&_qmark->Host(), !help.empty());
  _qmark->SetupTag(help);
  // The card registers for the prices and also refreshes at once, so that it shows whatever is
  // known now.
  OfferPurchases::OnPricesKnown(this, &SpecialOfferSlot::Refresh);
  Refresh();
}

void SpecialOfferSlot::ShowRewards() {
  if (_rewardsItemSlots) RebuildRewards(*_rewardsItemSlots, _offer->GetRewards());
  const Reward* reward = _offer->Data->Reward.get();
  ShowAmount(_energySwitch, _energyAmount, reward == nullptr ? 0 : reward->Energy.Value());
  ShowAmount(_gemSwitch, _gemAmount, reward == nullptr ? 0 : reward->Gems.Value());
  ShowAmount(_xpSwitch, _xpAmount, reward == nullptr ? 0 : ExperienceIn(*reward));
}

// The image is a picture or a template with the offer's artwork. A card from the server brings its own.
void SpecialOfferSlot::LoadShopImage(std::int32_t offersCount) {
  if (!_specialOffer) return;
  _specialOffer->OffersCount = offersCount;
  // The loader is created at the first load and kept for later offers of this card.
  if (!_resourceLoader) _resourceLoader.emplace(_specialOffer, _image, this, _loadingSwitch);
  // Without the settings this is never a whole card, which would not fit in here.
  _resourceLoader->LoadResourceAsync(_offer->GetShopImage(offersCount, nullptr), {}, _offer);
}

void SpecialOfferSlot::Refresh() {
  const OfferPrice price = OfferPurchases::PriceOf(_offer.get());
  _price->SetText(price.Text);
  // Despite its name, the switch gets true when the price is known.
  _priceLoading->SetState(price.IsKnown);
}

void SpecialOfferSlot::Buy() {
  OfferPurchases::Buy(_offer, Host().Rect().WorldPosition());
}

void SpecialOfferLoaderSlot::Setup(const std::shared_ptr<Logic::Offer>& offer, std::int32_t offersCount) {
  // GetFileId and SetupBundle both read this count, so it is set before the load.
  _loader->OffersCount = offersCount;
  _loader->LoadBundleAsync(offer);
}

void SpecialOfferSlots::Setup(const PlayerOffers::List& offers, std::int32_t picturesCount) {
  const auto at = [&](int index) -> const PlayerOffers::Offer& { return offers[static_cast<std::size_t>(index)]; };
  // The lambdas refer to the arguments and to `at`, so they are valid only until this function
  // returns.
  RebuildSlots<SpecialOfferBaseSlot>(
      static_cast<int>(offers.size()),
      [&](SpecialOfferBaseSlot& slot, int index) { slot.Setup(at(index), picturesCount); },
      [&](int index) -> SpecialOfferBaseSlot* {
        // SpecialOfferBundleLoader::GetFileId passes the same settings, so the choice of the
        // template and the choice of the file rest on the same input.
        if (_loaderSlot && at(index)->ShowNewSpecialOffer(picturesCount, FindStaticGameSettings()))
          return _loaderSlot.Get();
        return _slot.Get();
      });
}

}  // namespace Zemlo
