/*
 * Picks an offer the player has not been shown yet and opens a popup for it over the home screen.
 * Both openers work alike: NextOffer applies the conditions and searches the lists, OpenPopup
 * tries to show the result, notes its id if that worked and reports the outcome through onOpen.
 * The two keep separate lists of seen ids, so the same flash offer can appear once in each kind of
 * popup.
 */
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/shop/PlayerOffers.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/session/Tutorial.h"
#include "game/model/shop/Offers.h"
#include "game/shell/panels/HomePopup.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/GameSettingsAccess.h"
#include "game/shop/offers/home/FlashOfferOpenerRequirement.h"
#include "game/shop/offers/popups/OfferPopupConfig.h"

// Open the popups about offers over the home screen, each offer once per run of the app.

namespace Zemlo {

namespace {

// Most players do not want to see a shop in the middle of a fight.
bool IsFightInTheWay() {
  // With the setting on, the fight is not even looked up.
  if (IsSettingOn(&StaticGameSettings::ShowOfferPopupDuringSkirmish)) return false;
  IBattleLogic::BattlePtr active;
  return GameServices::BattleLogic()->IsSkirmishActive(GameServices::GetCurrentTimestamp(), active) && active;
}

// Returns null if there is no such offer.
template <class TCondition>
PlayerOffers::Offer FindUnseen(const PlayerOffers::List& offers, const LocalDataManager::Ids& seen,
                               TCondition isWanted) {
  // Takes the first match in the list's own order, so that order is the priority.
  const auto found = std::ranges::find_if(
      offers, [&](const auto& offer) { return isWanted(*offer->Data) && std::ranges::count(seen, offer->Id()) == 0; });
  return found == offers.end() ? nullptr : *found;
}

}  // namespace

TYPE(FlashOfferOpenerRequirement, Component) {
  Field("_debugValue", &FlashOfferOpenerRequirement::_debugValue);
}

class FlashOffersOpener : public HomePopupOpener {
 public:
  bool CanOpenDuringTutorial() const override { return true; }

  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override {
    const PlayerOffers::Offer offer = NextOffer();
    const bool isOpened = offer && Show(std::make_shared<OfferPopupConfig>(offer, std::move(onClose)));
    // Noted only after success, so an offer whose popup did not open can be picked again next
    // time.
    if (isOpened) GameServices::LocalData()->SeenFlashOfferPopups.push_back(offer->Id());
    onOpen(isOpened);
  }

 private:
  friend struct FlashOffersOpenerType;

  PlayerOffers::Offer NextOffer() const {
    const auto isMet = [](const Ref<FlashOfferOpenerRequirement>& requirement) {
      // An empty entry counts as met, and so does an empty list of requirements; neither blocks
      // the popup.
      return !requirement || requirement->IsMet();
    };
    if (!std::ranges::all_of(_showRequirements, isMet) || IsFightInTheWay()) return nullptr;
    return FindUnseen(GameServices::Game()->PlayerOffers->FlashOffers.Get(),
                      GameServices::LocalData()->SeenFlashOfferPopups, std::mem_fn(&Model::Offer::ShowPromoPopup));
  }

  static bool Show(const std::shared_ptr<OfferPopupConfig>& config) {
    const PanelsManager* panels = PanelsManager::Instance();
    if (panels == nullptr) return false;
    // While the first panel is still pending the popup is shown directly; after that it goes
    // through the queue of home popups.
    if (panels->WasFirstPanelDisplayed().IsPending()) return PanelsManager::Show(PanelType::FlashOfferPopup, config);
    return PanelsManager::EnqueueHomePopup(PanelType::FlashOfferPopup, config);
  }

  std::vector<Ref<FlashOfferOpenerRequirement>> _showRequirements;
};

TYPE(FlashOffersOpener, HomePopupOpener) {
  Field("_showRequirements", &FlashOffersOpener::_showRequirements);
}

class OfferInfoPopupOpener : public HomePopupOpener {
 public:
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override {
    const PlayerOffers::Offer offer = NextOffer();
    const bool isOpened =
        offer && PanelsManager::EnqueueHomePopup(PanelType::OfferInfoPopup,
                                                 std::make_shared<OfferPopupConfig>(offer, std::move(onClose)));
    if (isOpened) GameServices::LocalData()->SeenOfferInfoPopups.push_back(offer->Id());
    onOpen(isOpened);
  }

 private:
  static PlayerOffers::Offer NextOffer() {
    // Unlike the flash opener, this one refuses during any tutorial.
    if (IsAnyTutorialActive() || !IsSettingOn(&StaticGameSettings::OfferInfoPopupEnabled) || IsFightInTheWay()) {
      return nullptr;
    }
    const auto& seen = GameServices::LocalData()->SeenOfferInfoPopups;
    PlayerOffers& offers = *GameServices::Game()->PlayerOffers;
    // Gem offers come before promo offers and those before flash offers: a later list is searched
    // only if the earlier ones hold nothing unseen that wants this popup.
    for (const PlayerOffers::List& list :
         {offers.GemOffers.Get(), offers.PromoOffers.Get(), offers.FlashOffers.Get()}) {
      if (auto offer = FindUnseen(list, seen, std::mem_fn(&Model::Offer::ShowInfoOfferPopup))) return offer;
    }
    return nullptr;
  }
};

TYPE(OfferInfoPopupOpener, HomePopupOpener) {}

}  // namespace Zemlo
