/*
 * Connects the home roll to the running game: it names the module's parts of the root data,
 * registers its settings and answers missing energy by opening the energy shop.
 */
#include "framework/data/RootMembers.h"
#include "game/config/settings/StaticGameSettings.h"
#include "parts/core/controller/GameBridges.h"
#include "parts/dormant/homeroll/HomeRollController.h"

namespace Wavecrest {

// Constructed before main runs. HomeRollGameplay fetches these three types from the root.
static const Data::RootMember<HomeMove> HomeMoveMember("home_move");
static const Data::RootMember<RaidResult> RaidResultMember("raid_result");
static const Data::RootMember<SabotageResult> SabotageResultMember("sabotage_result");
static const SettingsExtension<HomeRollStaticGameSettingsExtensions> HomeRollSettings;

// Offers energy when the player has too little for a roll.
class HomeRollHost : public HomeRollEventsConnector {
 protected:
  // Uses the opener without a check, so the template has to assign _shopOpener.
  void OnMissingEnergy() override { _shopOpener->OpenShopEnergy(); }

 private:
  friend struct HomeRollHostType;
  Ref<ShopOpenerBase> _shopOpener;
};

TYPE(HomeRollHost, HomeRollEventsConnector) {
  Field("_shopOpener", &HomeRollHost::_shopOpener);
}

}  // namespace Wavecrest
