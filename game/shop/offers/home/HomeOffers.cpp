/*
 * Shows icons on the home screen for offers and leads from them to the shop. HomeOffers takes the
 * first offers of the home list, gives each a slot and tells its listeners whether there is
 * anything to show. Each HomeOfferSlot then keeps its own countdown and schedules one colour
 * change for the moment the last hour begins. A click either runs the offer's own handler or opens
 * the shop at a section chosen from the offer's kind.
 */
#include "framework/assets/views/AssetImage.h"
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/shop/OfferKinds.h"
#include "game/flow/shop/PlayerOffers.h"
#include "game/flow/utils/EventThrottler.h"
#include "game/home/main/IHomeIcon.h"
#include "game/shell/contracts/configs/ShopPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shop/multioffers/MultiOffers.h"

namespace Zemlo {

// An offer's icon on the home screen. It leads to the offer's section of the shop.
class HomeOfferSlot : public Component {
 public:
  void Setup(const std::shared_ptr<Logic::Offer>& offer);
  void OnClick();

 protected:
  void OnDisable() override { Sequences::Stop(_colorChange); }

 private:
  friend struct HomeOfferSlotType;
  static constexpr std::int64_t ONE_HOUR_IN_SECOND = 3600;

  std::string_view ShortNameTag() const;
  std::shared_ptr<ShopPanelConfig> ShopConfig() const;

  Ref<AssetImage> _image;
  Ref<GenericTimerBehaviour> _timer;
  Ref<MultiSwitch> _colorSwitch;  // 1 in the offer's last hour
  Ref<TextSetter> _name;
  Ref<MultiSwitch> _isCompleted;  // 1 when a group of offers has nothing left to buy

  std::shared_ptr<Logic::Offer> _offer;
  // The pending change to the last-hour colour. At most one may be pending, so Setup stops the old
  // one before scheduling, and OnDisable stops it too.
  SequenceHandle _colorChange;
};

TYPE(HomeOfferSlot, Component) {
  Field("_image", &HomeOfferSlot::_image);
  Field("_timer", &HomeOfferSlot::_timer);
  Field("_colorSwitch", &HomeOfferSlot::_colorSwitch);
  Field("_name", &HomeOfferSlot::_name).Optional();
  Field("_isCompleted", &HomeOfferSlot::_isCompleted).Optional();
  Handler("OnClick", &HomeOfferSlot::OnClick);
}

void HomeOfferSlot::Setup(const std::shared_ptr<Logic::Offer>& offer) {
  _offer = offer;
  // The slot may have shown another offer before, whose change would recolour this icon at the
  // wrong time.
  Sequences::Stop(_colorChange);
  if (_name) {
    _name->ShowTag(std::string(ShortNameTag()));
  }
  // The group is looked up only for a multi-offer; for other offers the state is 0.
  SetStateSafe(_isCompleted, MultiOffers::IsMultiOffer(*offer->Data) &&
                                 MultiOffersDataProvider::Offers()->IsGroupBought(offer->MultiOfferGroupId()));
  if (offer->HomeAssetId() != 0) _image->LoadAssetAsync(offer->HomeAssetId());
  const std::int64_t end = offer->EndTimestamp();
  _timer->SetTimer(GameServices::GetCurrentTimestamp, end);
  // With an end of 10000 this is 6400: at 6399 the colour is 0 and a change is scheduled, at 6400
  // it is 1 at once.
  const std::int64_t lastHour = end - ONE_HOUR_IN_SECOND;
  const bool isLastHour = GameServices::GetCurrentTimestamp() >= lastHour;
  _colorSwitch->SetState(isLastHour);
  auto* runner = GameServices::CoroutineRunner();
  if (isLastHour || runner == nullptr) return;
  _colorChange = runner->ScheduleWithTimestamp(WhileAlive(this, [this] { _colorSwitch->SetState(1); }), lastHour,
                                               GameServices::GetCurrentTimestamp);
}

std::string_view HomeOfferSlot::ShortNameTag() const {
  // The order decides: a multi-offer that is also featured gets the group's name.
  if (MultiOffers::IsMultiOffer(*_offer->Data)) return "T_OFFER_GROUP_ICON";
  if (_offer->IsFeatured()) return "T_FEATURED_OFFER_ICON";
  return GemOffers::IsGemOffer(*_offer->Data) ? "T_GEMS" : "T_OFFER_ICON";
}

std::shared_ptr<ShopPanelConfig> HomeOfferSlot::ShopConfig() const {
  const auto config = std::make_shared<ShopPanelConfig>();
  const std::string type = _offer->Type();
  // Being featured wins over the type, so a featured offer of one of the two types below still
  // scrolls to the featured section.
  if (_offer->IsFeatured()) {
    config->SetScrollTo<ScrollToFeaturedOffersElement>();
  } else if (type == "PromoRandomOne" || type == "PromoSeasonAll") {
    config->SetScrollTo<ScrollToGemsElement>();
  } else {
    config->SetScrollTo<ScrollToSpecialElement>();
  }
  return config;
}

void HomeOfferSlot::OnClick() {
  const auto offer = _offer;  // opening a panel may rebuild the icons
  if (!offer) return;
  if (offer->OnHomeIconClicked()) {
    offer->OnHomeIconClicked()();
  } else {
    PanelsManager::Show(PanelType::Shop, ShopConfig());
  }
  // Sent last and through the local copy, since _offer may be another offer by now.
  offer->SendBiOfferClickMessage();
}

// The icons of the offers that end first.
class HomeOffers : public ListeningTo<Component, UpdateOffersEventData>, public IHomeIcon {
 public:
  void OnEvent(UpdateOffersEventData&) override {
    EventThrottler::OncePerFrame<UpdateOffersEventData>([this] { Refresh(); }, this);
  }

  bool IsEnabled() const override { return _spawnedSlots > 0; }
  Event<bool>& OnEnabledChanged() override { return _onEnabledChanged; }

 private:
  friend struct HomeOffersType;
  static constexpr int MaxIcons = 2;

  void OnEnable() override {
    ListeningWhileEnabled::OnEnable();
    Refresh();
  }

  void Refresh() {
    const auto offers = GameServices::Game()->PlayerOffers->GetHomeOffers();
    // Five offers give two icons, one gives one; none gives 0, and then IsEnabled is false.
    _spawnedSlots = std::min(static_cast<int>(offers.size()), MaxIcons);
    _slots->RebuildSlots<HomeOfferSlot>(
        _spawnedSlots, [&](HomeOfferSlot& slot, int index) { slot.Setup(offers[static_cast<std::size_t>(index)]); });
    SetStateSafe(_switch, IsEnabled());
    // The count is updated first, so a listener that calls IsEnabled gets the value it was sent.
    // The event is invoked on each refresh, even when the value is the same as before.
    _onEnabledChanged.Invoke(IsEnabled());
  }

  Ref<MultiSwitch> _switch;
  Ref<Slots> _slots;

  int _spawnedSlots = 0;
  Event<bool> _onEnabledChanged;
};

TYPE(HomeOffers, Component) {
  Field("_switch", &HomeOffers::_switch).Optional();
  Field("_slots", &HomeOffers::_slots).ListOf<HomeOfferSlot>();
}

}  // namespace Zemlo
