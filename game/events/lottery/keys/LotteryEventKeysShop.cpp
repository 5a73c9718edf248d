/*
 * Runs the shop for lottery keys. On offer updates and claimed purchases the spawner chooses a
 * list of offers, rebuilds one slot for each and sets the timer to the daily reload. A slot shows
 * amount, price and limit of its offer, and Buy hands that offer to OfferPurchases. Prices can
 * become known later, so a slot's Refresh also runs on its own.
 */
#include <algorithm>

#include "engine/math/Saturated.h"
#include "engine/ui/graphic/Label.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/events/lottery/keys/LotteryEventKeysOffers.h"
#include "game/events/lottery/model/LotteryEventsDataProvider.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/shop/PlayerOffers.h"
#include "game/model/Root.h"
#include "game/model/shop/Offers.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shop/multioffers/MultiOffers.h"
#include "game/shop/offers/purchases/OfferPurchases.h"

namespace Zemlo {

// An offer of keys.
class LotteryEventKeysOfferSlot : public Component {
 public:
  void Setup(const std::shared_ptr<Logic::Offer>& offer) {
    // The offer must be stored before Refresh can run, since the price is looked up from it.
    _offer = offer;
    _keysAmount->SetText(AmountOfKeys(*offer));
    OfferPurchases::OnPricesKnown(this, &LotteryEventKeysOfferSlot::Refresh);
    _image->LoadAssetAsync(offer->Data->AssetSmallId.Value());
    Refresh();
    const std::int64_t limit = offer->Data->BuyLimit.Value();
    // A limit of 0 or less means that there is none. The text below is set even then, so the
    // switch has to tell the two cases apart.
    _isLimited = limit > 0;
    // With a limit of 5 and 2 bought this shows 3 of 5. With 7 bought it shows 0, not -2.
    _limit->SetText(std::max<std::int64_t>(limit - offer->Data->BoughtCount.Value(), 0), limit);
    _isLimitReached = !offer->CanBeBought();
  }

 private:
  friend struct LotteryEventKeysOfferSlotType;

  // Adds the amounts of all item rewards, whatever their ids. Other kinds of reward and null
  // entries fail the cast and are skipped. The sum saturates instead of overflowing.
  static std::int64_t AmountOfKeys(const Logic::Offer& offer) {
    std::int64_t amount = 0;
    for (const auto& reward : offer.GetRewards()) {
      if (const auto* item = dynamic_cast<const ItemConfig*>(reward.get())) AddSaturated(amount, item->Amount);
    }
    return amount;
  }

  void Refresh() {
    const OfferPrice price = OfferPurchases::PriceOf(_offer.get());
    _price->SetText(price.Text);
    _isPriceKnown = price.IsKnown;
  }

  void Buy() { OfferPurchases::Buy(_offer, Host().Rect().WorldPosition()); }

  BoolMultiSwitchProperty _isPriceKnown;
  BoolMultiSwitchProperty _isLimited;
  BoolMultiSwitchProperty _isLimitReached;
  Ref<TextSetter> _keysAmount;
  Ref<Label> _price;
  Ref<AssetImage> _image;
  Ref<TextSetter> _limit;

  std::shared_ptr<Logic::Offer> _offer;
};

TYPE(LotteryEventKeysOfferSlot, Component) {
  Field("_isPriceKnown", &LotteryEventKeysOfferSlot::_isPriceKnown);
  Field("_isLimited", &LotteryEventKeysOfferSlot::_isLimited);
  Field("_isLimitReached", &LotteryEventKeysOfferSlot::_isLimitReached);
  Field("_keysAmount", &LotteryEventKeysOfferSlot::_keysAmount);
  Field("_price", &LotteryEventKeysOfferSlot::_price);
  Field("_image", &LotteryEventKeysOfferSlot::_image);
  Field("_limit", &LotteryEventKeysOfferSlot::_limit);
  Handler("Buy", &LotteryEventKeysOfferSlot::Buy);
}

// Lists the offers of keys. When all are sold out, the event may have a group of further offers, which are sold one
// after another.
class LotteryEventKeysOffersSpawner
    : public RefreshedOn<Component, UpdateOffersEventData, PurchaseRewardsClaimedEventData> {
  friend struct LotteryEventKeysOffersSpawnerType;
  using List = PlayerOffers::List;

  void Refresh() override {
    SetupSlots(CurrentOffers());
    const auto& player = Live().Player;
    if (_timer && player) _timer->SetTimer(GameServices::GetCurrentTimestamp, player->DailyReloadTimestamp.Value());
  }

  // One offer that can be bought is enough to keep the full list, sold-out ones included.
  // Otherwise a single further offer takes its place, and if there is none the sold-out offers
  // stay visible. An empty list also leads to the further offer.
  static List CurrentOffers() {
    LotteryEventKeysOffers* cache = LotteryEventsDataProvider::Offers();
    if (cache == nullptr) return {};
    const List offers = cache->Get();
    if (std::ranges::any_of(offers, [](const auto& offer) { return offer->CanBeBought(); })) return offers;
    const auto further = FurtherOffer();
    return further ? List{further} : offers;
  }

  // Returns the first offer in the group's order that can be bought. If A is sold out and B and C
  // are not, the result is B, and C follows once B is sold out. Null means no running event, no
  // such group or nothing left in it.
  static std::shared_ptr<Logic::Offer> FurtherOffer() {
    const auto event = LotteryEventsDataProvider::StaticEvent(LotteryEventsDataProvider::ActiveEventId());
    if (!event) return nullptr;
    MultiOffers& multiOffers = *MultiOffersDataProvider::Offers();
    // Hidden groups are searched too, so this group can be found here even if it is hidden
    // elsewhere.
    const auto groups = multiOffers.GetGroups(/*includeHidden=*/true);
    const auto group = std::ranges::find(groups, event->UnlimitedMultiOfferGroupId,
                                         [](const auto& one) { return static_cast<std::int64_t>(one->Id()); });
    if (group == groups.end() || !(*group)->Offers) return nullptr;
    for (const auto& entry : (*group)->Offers->Value()) {
      // An entry holds only the id of its offer. Empty entries and ids without an offer are passed
      // over.
      const auto offer = entry ? multiOffers.GetOffer(entry->StaticOfferId.Value()) : nullptr;
      if (offer && offer->CanBeBought()) return offer;
    }
    return nullptr;
  }

  void SetupSlots(const List& offers) {
    _slots->RebuildSlots<LotteryEventKeysOfferSlot>(
        offers, [](LotteryEventKeysOfferSlot& slot, const auto& offer) { slot.Setup(offer); });
  }

  Ref<Slots> _slots;
  Ref<GenericTimerBehaviour> _timer;  // until the limits are reset
};

// Refresh uses _slots without a check, so it must be set; _timer may be missing.
TYPE(LotteryEventKeysOffersSpawner, Component) {
  Field("_slots", &LotteryEventKeysOffersSpawner::_slots).ListOf<LotteryEventKeysOfferSlot>();
  Field("_timer", &LotteryEventKeysOffersSpawner::_timer).Optional();
}

// The shop for keys.
class LotteryEventKeysOffersPanel : public GamePanel {};

TYPE(LotteryEventKeysOffersPanel, GamePanel) {}

}  // namespace Zemlo
