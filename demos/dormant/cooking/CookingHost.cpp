/*
 * Connects the cooking module to the running game. After login, a player without home slots is
 * given the starting items through the controller, and rewards reported by the base class appear
 * in a popup. The host also adds the soft currency update to the player's counters, and the static
 * members name the module's parts of the root data.
 */
#include "engine/scene/SceneObject.h"
#include "framework/data/RootMembers.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameStates.h"
#include "game/shell/contracts/configs/RewardsPopupConfig.h"
#include "game/shell/panels/PanelsManager.h"
#include "parts/core/counters/PlayerDataHandler.h"
#include "parts/dormant/cooking/model/data/CookingContracts.h"
#include "parts/dormant/cooking/model/idle/SoftCurrencyUpdates.h"
#include "parts/dormant/cooking/model/recipes/CookingRecipesEventsConnector.h"

namespace Wavecrest {

// These objects are constructed during static initialization, before main runs. Each pairs a type
// with its name in the root data; CookingGameplay later asks the root for the same types.
static const Data::RootMember<PlayerIdle> IdleMember("idle");
static const Data::RootMember<PlayerIdleCollect> IdleCollectMember("idle_collect");
static const Data::RootMember<StartingRewardsAdded> StartingRewardsMember("starting_rewards");
static const Data::RootMember<PlayerMiniGames> MiniGamesMember("mini_games");
static const Data::RootMember<PlayerMiniGameResult> MiniGameResultMember("mini_game_result");

// Asks for the starting items of a new cook and shows them.
class CookingHost : public CookingRecipesEventsConnector, public IEventListener<GameStateEventData> {
 public:
  void OnEvent(GameStateEventData& event) override {
    // Home slots tell whether the player has started cooking: with even one, nothing is requested
    // at login.
    if (event.Is<GameStatePlayerLoggedIn>() && Controller->GetAllHomeSlots().empty()) Controller->GetStartingItems();
  }

 protected:
  void Awake() override {
    GameServices::Subscribe<GameStateEventData>(this);
    // The handler is looked for among the parents. Without one, the currency update is left out
    // and the rest still works.
    if (auto* counters = Host().GetComponentInParent<PlayerDataHandler>()) {
      counters->AddUpdate(std::make_shared<PlayerSoftCurrencyUpdate>());
    }
  }
  void OnShowRewards(const ItemConfigs& rewards) override {
    PanelsManager* panels = PanelsManager::Instance();
    if (rewards.empty() || panels == nullptr) return;
    const auto config = std::make_shared<RewardsPopupConfig>(
        rewards, ClientStringsExt::Translate("T_DORMANT_FIRST_RECIPES"), nullptr, true);
    // The popup waits until the first panel has been displayed. The lambda owns the config through
    // its shared pointer, so the rewards outlive this call.
    panels->WasFirstPanelDisplayed().Then(this,
                                          [config] { PanelsManager::EnqueuePopup(PanelType::RewardsPopup, config); });
  }
};

TYPE(CookingHost, CookingRecipesEventsConnector) {}

}  // namespace Wavecrest
