/*
 * Builds the shop's scrolling list from the player's offers and decides where it stands. OnSetup
 * and both events lead to Refresh, which fills the sections and, when active, scrolls to something
 * new before it marks the offers as seen. InitialScrollToElement has to follow Refresh, because it
 * depends on how many special offers were found. A chained offer takes a separate path: an offers
 * update stores it, and a later claim of purchase rewards shows it as a popup.
 */
#include "framework/core/engine/ICoroutineRunner.h"
#include "framework/core/engine/ScrollRectExtensions.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/scroll/ScrollRectEx.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/config/shop/StaticShops.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/utils/EventThrottler.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/contracts/configs/ShopPanelConfig.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/payments/GemPurchases.h"
#include "game/shell/utils/GameSettingsAccess.h"
#include "game/shop/offers/panel/ShopElementToRefresh.h"
#include "game/shop/offers/popups/OfferPopupConfig.h"
#include "game/shop/offers/slots/EnergyOfferSlot.h"
#include "game/shop/offers/slots/FreeGemsOffersSlot.h"
#include "game/shop/offers/slots/GemOfferSlots.h"
#include "game/shop/offers/slots/SpecialOfferSlots.h"

namespace Zemlo {

TYPE(ShopElementToRefresh, Component) {}

// The shop: one scrolling list of sections. It opens at the requested section, or else at the first one with something
// new.
class ShopPanel
    : public ListeningTo<ConfiguredPanel<ShopPanelConfig>, UpdateOffersEventData, PurchaseRewardsClaimedEventData> {
 public:
  void OnEvent(UpdateOffersEventData& event) override;
  void OnEvent(PurchaseRewardsClaimedEventData& event) override;

 protected:
  void Awake() override;
  void OnSetup(const Config& config, int tabIndex) override;

 private:
  friend struct ShopPanelType;

  static PlayerOffers& Offers() { return *GameServices::Game()->PlayerOffers; }

  void PutGemsFirst();
  void Refresh(bool isActive);
  void SetupEnergy(EnergyOffers::List products);
  void SetupSpecialOffers(const PlayerOffers::List& offers);
  void SetupFeaturedOffers(const PlayerOffers::List& offers);
  void ScrollToNew(PlayerOffers& offers);
  void ScrollTo(const Component& target);
  void InitialScrollToElement(const Config& config);
  void GetChainedOffer();
  void ShowChainOfferPopup();

  Ref<ScrollRectEx> _scroll;
  Ref<Slots> _energySlots;
  Ref<Slots> _freeGemsSlots;
  Ref<GemOfferSlots> _gemOffers;
  Ref<SpecialOfferSlots> _specialOffers;
  Ref<MultiSwitch> _specialOffersSwitch;
  Ref<SpecialOfferSlots> _specialOffersMoreThanThree;
  Ref<SpecialOfferSlots> _featuredOffers;
  Ref<MultiSwitch> _energyBanner;
  Ref<SceneObject> _energyGroup;
  Ref<SceneObject> _gemsGroup;
  Ref<MultiSwitch> _specialOffersBgSwitch;
  Ref<MultiSwitch> _specialOffersLess3Switch;
  Ref<MultiSwitch> _specialOffersMore3Switch;
  Ref<MultiSwitch> _featuredOffersSwitch;
  std::vector<Ref<ShopElementToRefresh>> _elementsToRefresh;
  std::vector<Ref<ScrollToElement>> _scrollToElements;
  std::vector<Ref<SceneObject>> _reorderShopElements;

  // Set by SetupSpecialOffers. Both ScrollToNew and InitialScrollToElement use it to find the list
  // that holds the cards, so it must be current before they run.
  bool _moreThan3SpecialOffers = false;
  std::shared_ptr<Logic::Offer> _chainedOffer;  // to be shown after the rewards of a purchase
  bool _scrolled = false;                       // to what was new when the shop was first opened
};

TYPE(ShopPanel, GamePanel) {
  Field("_scroll", &ShopPanel::_scroll);
  Field("_energySlots", &ShopPanel::_energySlots).ListOf<EnergyOfferSlot>();
  Field("_freeGemsSlots", &ShopPanel::_freeGemsSlots).ListOf<FreeGemsOffersSlot>();
  Field("_gemOffers", &ShopPanel::_gemOffers);
  Field("_specialOffers", &ShopPanel::_specialOffers);
  Field("_specialOffersSwitch", &ShopPanel::_specialOffersSwitch);
  Field("_specialOffersMoreThanThree", &ShopPanel::_specialOffersMoreThanThree);
  Field("_featuredOffers", &ShopPanel::_featuredOffers);
  Field("_energyBanner", &ShopPanel::_energyBanner).Optional();
  Field("_energyGroup", &ShopPanel::_energyGroup).Optional();
  Field("_gemsGroup", &ShopPanel::_gemsGroup).Optional();
  Field("_specialOffersBgSwitch", &ShopPanel::_specialOffersBgSwitch).Optional();
  Field("_specialOffersLess3Switch", &ShopPanel::_specialOffersLess3Switch).Optional();
  Field("_specialOffersMore3Switch", &ShopPanel::_specialOffersMore3Switch).Optional();
  Field("_featuredOffersSwitch", &ShopPanel::_featuredOffersSwitch).Optional();
  Field("_elementsToRefresh", &ShopPanel::_elementsToRefresh);
  Field("_scrollToElements", &ShopPanel::_scrollToElements);
  Field("_reorderShopElements", &ShopPanel::_reorderShopElements);
}

namespace {

constexpr std::int32_t LayoutFrames = 2;  // until the sections have their new positions

// Without rewards a product is worth less than any other.
std::int64_t EnergyRank(const std::shared_ptr<ShopProduct>& product) {
  return product->Product->Rewards ? EnergyIn(*product->Product) : -1;
}

}  // namespace

// The order of the list becomes the order on screen. An empty entry still uses up its index: with
// a gap in the middle of three, the others get 0 and 2.
void ShopPanel::Awake() {
  for (int index = 0; index < static_cast<int>(_reorderShopElements.size()); ++index) {
    const Ref<SceneObject>& section = _reorderShopElements[static_cast<std::size_t>(index)];
    if (section) section->SetSiblingIndex(index);
  }
}

void ShopPanel::OnSetup(const Config& config, int /*tabIndex*/) {
  SetStateSafe(_energyBanner, !IsAnyTutorialActive() && IsSettingOn(&StaticGameSettings::ShowEnergyShopBanner));
  // Comes after Awake has applied the listed order, and swaps two sections within it.
  if (IsSettingOn(&StaticGameSettings::SwapGemsAndEnergyInShop)) PutGemsFirst();
  // True only until the first active refresh. Setting the panel up again later fills the sections
  // without jumping to what is new.
  Refresh(!_scrolled);
  // Refresh marks offers as seen only when active, so a repeated setup relies on this call.
  Offers().MarkAsSeenAll();
  // A repeated setup leaves the list where the player had it.
  if (!IsSetUpAgain()) InitialScrollToElement(config);
}

void ShopPanel::PutGemsFirst() {
  if (!_energyGroup || !_gemsGroup) return;
  const int energy = _energyGroup->SiblingIndex();
  const int gems = _gemsGroup->SiblingIndex();
  // Keeps repeated setups from swapping back. Energy at 2 and gems at 4 become gems at 2 and
  // energy at 4; the next call finds 4 > 2 and stops.
  if (energy > gems) return;
  _gemsGroup->SetSiblingIndex(energy);
  _energyGroup->SetSiblingIndex(gems);
}

void ShopPanel::Refresh(bool isActive) {
  PlayerOffers& offers = Offers();
  _gemOffers->Setup();

  PlayerOffers::List free = offers.GemOffers.GetFreeOffers();
  // Cheapest first; the stable sort keeps offers of equal price in their given order.
  std::ranges::stable_sort(free, {}, [](const auto& offer) { return offer->Price(); });
  _freeGemsSlots->RebuildSlots<FreeGemsOffersSlot>(
      free, [](FreeGemsOffersSlot& slot, const auto& offer) { slot.Setup(offer); });

  SetupEnergy(offers.EnergyOffers.Get());
  const auto special = offers.GetSpecialOffers(false);
  const auto featured = offers.GetFeaturedOffers();
  SetupSpecialOffers(special);
  SetupFeaturedOffers(featured);
  _specialOffersSwitch->SetState(offers.GetSpecialOffersCount(true, true) > 0);
  // The background needs the setting to be exactly 1 and at least one special or featured offer to
  // stand behind.
  const bool hasBackground = FindStaticGameSettings()->UseOfferAssetsNo.Value() == 1;
  SetStateSafe(_specialOffersBgSwitch, hasBackground && (!special.empty() || !featured.empty()));

  if (isActive) {
    // The order of these three steps matters. ScrollToNew must look before the offers are marked
    // as seen, and it reads _scrolled to tell the first opening from later refreshes.
    ScrollToNew(offers);
    offers.MarkAsSeenAll();
    _scrolled = true;
  }
  // Comes after ScrollToNew, which asks these sections for news: an active Refresh counts their
  // content as seen.
  for (const Ref<ShopElementToRefresh>& element : _elementsToRefresh) {
    if (element) element->Refresh(isActive);
  }
}

// Takes the list by value because it sorts its own copy.
void ShopPanel::SetupEnergy(EnergyOffers::List products) {
  const int direction = IsSettingOn(&StaticGameSettings::ReverseShopOffersOrder) ? -1 : 1;
  // Ascending by default, so products without rewards come first. Reversed, ranks of 100, 50 and
  // -1 turn into keys of -100, -50 and 1, which puts the most energy first and the product without
  // rewards last.
  std::ranges::stable_sort(products, {}, [&](const auto& product) { return direction * EnergyRank(product); });
  _energySlots->RebuildSlots<EnergyOfferSlot>(products,
                                              [](EnergyOfferSlot& slot, const auto& product) { slot.Setup(product); });
}

// Up to three offers have larger cards.
void ShopPanel::SetupSpecialOffers(const PlayerOffers::List& offers) {
  const auto count = static_cast<std::int32_t>(offers.size());
  _moreThan3SpecialOffers = count > 3;
  // With 0 offers both switches are off, with 3 only this one is on, with 4 only the next.
  SetStateSafe(_specialOffersLess3Switch, count > 0 && !_moreThan3SpecialOffers);
  SetStateSafe(_specialOffersMore3Switch, _moreThan3SpecialOffers);
  // Both lists are set up each time, the unused one with no offers, so that cards do not linger in
  // it when the count crosses three. Each is given the full count.
  _specialOffers->Setup(_moreThan3SpecialOffers ? PlayerOffers::List() : offers, count);
  _specialOffersMoreThanThree->Setup(_moreThan3SpecialOffers ? offers : PlayerOffers::List(), count);
}

void ShopPanel::SetupFeaturedOffers(const PlayerOffers::List& offers) {
  SetStateSafe(_featuredOffersSwitch, !offers.empty());
  _featuredOffers->Setup(offers, 1);
}

// Picks at most one target, in order of priority. Special offers, paid gems and energy can pull
// the list on any active refresh; free gems and the sections of other features only until
// _scrolled is set.
void ShopPanel::ScrollToNew(PlayerOffers& offers) {
  if (offers.PromoOffers.IsSomethingNew() || offers.FlashOffers.IsSomethingNew() ||
      offers.ChainOffers.IsSomethingNew()) {
    ScrollTo(_moreThan3SpecialOffers ? *_specialOffersMoreThanThree : *_specialOffers);
  } else if (!_scrolled && offers.GemOffers.IsSomethingNewInFreeOffers()) {
    // Only when the shop opens: what the player leaves there must not pull the list back after each purchase.
    ScrollTo(*_freeGemsSlots);
  } else if (offers.GemOffers.IsSomethingNew()) {
    ScrollTo(*_gemOffers);
  } else if (offers.EnergyOffers.IsSomethingNew()) {
    ScrollTo(*_energySlots);
  } else if (!_scrolled) {
    // The order in _elementsToRefresh decides between several sections with news.
    const auto element = std::ranges::find_if(_elementsToRefresh, [](const Ref<ShopElementToRefresh>& candidate) {
      return candidate && candidate->HasSomethingNew();
    });
    if (element != _elementsToRefresh.end()) ScrollTo(**element);
  }
}

void ShopPanel::ScrollTo(const Component& target) {
  auto* runner = GameServices::CoroutineRunner();
  if (runner == nullptr) return;
  // The sections were only just rebuilt, so their positions are read after the layout has had its
  // frames. By then the panel or the section may be gone: WhileAlive covers the first, the check
  // on the Ref the second.
  runner->ScheduleWithFrames(LayoutFrames, WhileAlive(this, [this, section = Ref(&target.Host())] {
                               if (!section) return;
                               Services::Log()->Info("Shop scroll to " + section->Name());
                               Vector2 position = _scroll->NormalizedPosition();
                               // A section 400 high in a viewport of 900 is centred. One 1200 high
                               // is aligned by its top, since centring would cut off its
                               // beginning.
                               const bool fits = section->Rect().Height() <= _scroll->Viewport().Rect().Height();
                               position.Y = fits ? ScrollRectExtensions::GetVerticalCenter(*_scroll, *section)
                                                 : ScrollRectExtensions::GetVerticalTop(*_scroll, *section);
                               _scroll->SetNormalizedPosition(position);
                             }));
}

// Runs after Refresh, so the requested section wins over what is new.
void ShopPanel::InitialScrollToElement(const Config& config) {
  for (const Ref<ScrollToElement>& element : _scrollToElements) {
    if (!config.ShouldScrollTo(element.Get())) continue;
    const auto* special = dynamic_cast<const ScrollToSpecialElement*>(element.Get());
    // There can be a special element for each of the two lists. With five offers, the one whose
    // MoreThan3 is false is passed over and the search goes on.
    if (special != nullptr && special->MoreThan3() != _moreThan3SpecialOffers) continue;
    ScrollTo(*element);
    // The first match ends the search. If none matches, the position that Refresh chose stays.
    return;
  }
}

void ShopPanel::OnEvent(UpdateOffersEventData&) {
  EventThrottler::OncePerFrame<UpdateOffersEventData>(
      [this] {
        if (Host().IsActive()) GetChainedOffer();  // before the refresh marks it as seen
        // While the shop is inactive the sections are still rebuilt, but nothing scrolls and the
        // offers keep their unseen state for the next opening.
        Refresh(Host().IsActive());
      },
      this);
}

void ShopPanel::OnEvent(PurchaseRewardsClaimedEventData& event) {
  // An event that does not allow the popup leaves the stored offer in place for a later one.
  if (Host().IsActive() && event.CanShowChainedOffer) ShowChainOfferPopup();
  Refresh(Host().IsActive());
}

void ShopPanel::GetChainedOffer() {
  // An update without a new chain offer keeps the one already stored.
  if (const auto next = Offers().ChainOffers.GetNewChainOffer()) _chainedOffer = next;
}

void ShopPanel::ShowChainOfferPopup() {
  // Taking the offer out clears the field, so it gets one chance only, even if the checks below
  // turn it down.
  const auto offer = std::exchange(_chainedOffer, nullptr);
  // Time has passed since the offer was stored, so it may have been bought or have run out.
  if (offer && offer->CanBeBought() && offer->IsActive(GameServices::GetCurrentTimestamp())) {
    PanelsManager::Show(PanelType::ChainOfferPanel, std::make_shared<OfferPopupConfig>(offer));
  }
}

}  // namespace Zemlo
