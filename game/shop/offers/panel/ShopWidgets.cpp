/*
 * Drives two shop widgets: a badge that lights up when the shop has something new or a chest can
 * be opened, and a banner that compares how fast energy renews with and without the season pass.
 * Both name, as arguments of RefreshedOn, the events and model parts that concern them. Refresh
 * then works out the whole view again from the current state, so the widgets keep no state of
 * their own. The banner's button leads to the purchase of the pass, and from there to the pass
 * itself.
 */
#include "framework/core/FindService.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/shop/PlayerOffers.h"
#include "game/model/Root.h"
#include "game/model/player/PlayerItems.h"
#include "game/model/session/Setup.h"
#include "game/model/session/Tutorial.h"
#include "game/shell/contracts/configs/SeasonPassBuyPanelConfig.h"
#include "game/shell/panels/PanelsManager.h"
#include "game/shell/utils/DateTexts.h"
#include "game/shop/chests/logic/ChestsLogic.h"

namespace Zemlo {

// Marks the shop button while there are new offers, or chests that the player has keys for.
class ShopBadge : public RefreshedOn<Component, UpdateOffersEventData, SeenOffersUpdatedEventData,
                                     TutorialStoppedEventData, PlayerItems> {
  friend struct ShopBadgeType;

  void Refresh() override {
    const auto* chests = FindService<ChestsLogic>();
    // The chests service may be absent, and then new offers alone decide. Keys are looked at only
    // when no offer is new.
    const bool isAnythingThere =
        GameServices::Game()->PlayerOffers->IsSomethingNew() || (chests != nullptr && chests->HasKeyForAnyChest());
    // A running tutorial keeps the badge off whatever there is to see. That is why the end of a
    // tutorial is among the refresh events.
    _switch->SetState(!IsAnyTutorialActive() && isAnythingThere);
  }

  Ref<MultiSwitch> _switch;
};

TYPE(ShopBadge, Component) {
  Field("_switch", &ShopBadge::_switch);
}

// Advertises the season pass, with which energy renews faster.
class EnergyShopBanner : public RefreshedOn<Component, Player, Setup> {
  friend struct EnergyShopBannerType;

  static const Player* Me() { return Live().Player.get(); }
  static bool HasPremium() {
    // Without a player or pass data the answer is false, so Refresh and BuyPass can ask at any
    // time.
    const Player* me = Me();
    return me != nullptr && me->SeasonPassData &&
           me->SeasonPassData->IsPremiumActive(GameServices::GetCurrentTimestamp());
  }
  // How full the energy is: empty, up to a half, up to three quarters, nearly full, full.
  static int FillLevel(double ratio) {
    // Each bound belongs to the level above it. With a limit of 100, 48 energy gives 1, 49 gives
    // 2, 74 gives 3 and 100 gives 4, as does anything beyond the limit.
    if (ratio <= 0) return 0;
    if (ratio < 0.49) return 1;
    if (ratio < 0.74) return 2;
    return ratio < 1 ? 3 : 4;
  }

  void Refresh() override {
    const Setup* setup = Live().Setup.get();
    const bool hasPremium = HasPremium();
    // The limit depends on the pass, so the same energy may give another level once the pass is
    // active.
    const std::int32_t limit = setup == nullptr ? 0 : setup->GetEnergyLimit(hasPremium);
    const auto energy = Me() == nullptr ? 0.0 : static_cast<double>(Me()->Energy.Value());
    // Without a setup the limit is 0, so the divisor is raised to at least 1.
    _switch->SetState(FillLevel(energy / std::max(limit, 1)));
    _passActiveSwitch->SetState(hasPremium);
    _oldTime->SetText(DateTexts::Minutes(setup == nullptr ? 0 : setup->EnergyRenewIntervalSeconds.Value()));
    _newTime->SetText(DateTexts::Minutes(setup == nullptr ? 0 : setup->EnergyRenewIntervalPassSeconds.Value()));
  }

  void BuyPass() {
    // The button does nothing without pass data, or when the pass is already active.
    if (Me() == nullptr || !Me()->SeasonPassData || HasPremium()) return;
    const auto config = std::make_shared<SeasonPassBuyPanelConfig>();
    // Captures nothing, so it does not depend on the banner still being there after the purchase.
    config->OnBought = [] { PanelsManager::Show(PanelType::SeasonPassPanel); };
    PanelsManager::Show(PanelType::SeasonPassBuyPanel, config);
  }

  Ref<MultiSwitch> _switch;
  Ref<MultiSwitch> _passActiveSwitch;
  Ref<TextSetter> _oldTime;
  Ref<TextSetter> _newTime;
};

TYPE(EnergyShopBanner, Component) {
  Field("_switch", &EnergyShopBanner::_switch);
  Field("_passActiveSwitch", &EnergyShopBanner::_passActiveSwitch);
  Field("_oldTime", &EnergyShopBanner::_oldTime);
  Field("_newTime", &EnergyShopBanner::_newTime);
  Handler("BuyPass", &EnergyShopBanner::BuyPass);
}

}  // namespace Zemlo
