#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "engine/math/Rect.h"
#include "engine/math/Vector3.h"
#include "framework/core/IEventData.h"
#include "framework/data/updates/IGameEventUpdatesProvider.h"
#include "framework/net/GameState.h"

namespace Engine {
class SceneObject;
}

// Events exchanged by game modules through the events hub. Most only signal that views should refresh.

namespace Zemlo {

class ChatConfig;
class IChatTabController;

// Session
struct GameStatePlayerCreated : GameState {};
struct PlayerLoggedInEventData : IEventData {};  // after a reload
struct RefreshDataEventData : IEventData {};     // open screens should reload their data
struct ServerChangedEventData : IEventData {
  explicit ServerChangedEventData(std::string serverType) : ServerType(std::move(serverType)) {}
  const std::string ServerType;
};
struct DailyReloadTimestampChangedEventData : IEventData {
  explicit DailyReloadTimestampChangedEventData(std::int64_t previous) : PreviousReloadTimestamp(previous) {}
  const std::int64_t PreviousReloadTimestamp;
};
struct StopTutorialEventData : IEventData {};
struct TutorialStoppedEventData : IEventData {};

// Badges: seen and new state
struct FriendsPanelSeenEventData : IEventData {};
struct FriendsSeenEventData : IEventData {};
struct GiftsSeenEventData : IEventData {};
struct GuildApplicationSeenEventData : IEventData {};
struct GuildInvitationsSeenEventData : IEventData {};
struct GuildRecommendationSeenEventData : IEventData {};
struct HeroEditPanelSeenEventData : IEventData {};
struct HeroPanelSeenEventData : IEventData {};
struct SeasonPassPanelSeenEventData : IEventData {};
struct SeasonPointsChangedEventData : IEventData {};
struct SeenItemsEventData : IEventData {};
struct SeenOffersUpdatedEventData : IEventData {};
struct SeenPlayerRankingRewardsEventData : IEventData {};

// Chat
struct ChatBlockedEvent : IEventData {
  explicit ChatBlockedEvent(std::int64_t id) : Id(id) {}
  const std::int64_t Id;  // id of the player who cannot be messaged
};
struct ChatReadMessagesEventData : IEventData {};
struct ChatSeenEventData : IEventData {};
struct ChatSomebodyIsTypingEventData : IEventData {};
struct ChatTabOpenedEventData : IEventData {
  ChatTabOpenedEventData(Ref<IChatTabController> tabController, std::shared_ptr<const Zemlo::ChatConfig> chatConfig,
                         Rect onScreen)
      : TabController(std::move(tabController)), ChatConfig(std::move(chatConfig)), OnScreen(onScreen) {}
  const Ref<IChatTabController> TabController;
  const std::shared_ptr<const Zemlo::ChatConfig> ChatConfig;
  const Rect OnScreen;
};

// Battles
struct BattleUtilsEnabledEventData : IEventData {
  explicit BattleUtilsEnabledEventData(bool enabled) : Enabled(enabled) {}
  const bool Enabled;
};
struct TournamentOvertimeStartedEventData : IEventData {
  explicit TournamentOvertimeStartedEventData(std::int64_t battleId) : BattleId(battleId) {}
  const std::int64_t BattleId;
};

// Shop
struct PaymentEventData : IEventData {
  enum class StateType { Unknown = 0, Started = 1, Finished = 2 };
  explicit PaymentEventData(StateType state) : State(state) {}
  const StateType State;
};
struct PurchaseRewardsClaimedEventData : IEventData {
  explicit PurchaseRewardsClaimedEventData(bool canShowChainedOffer) : CanShowChainedOffer(canShowChainedOffer) {}
  const bool CanShowChainedOffer;
};
struct ShopPromotionsChangedEventData : IEventData {};
struct UpdateOffersEventData : IEventData {};
struct LatePurchaseEventData : IEventData {};  // UnseenPurchases is about to show a purchase

// Base class for notifications that a timed event started, ended or changed.
using GameEventUpdate = IGameEventUpdate;

// The location of the first battle on the home screen. Not an event.
struct FirstSpawnedBattleData {
  std::function<Vector3()> BattleSlotPositionProvider;
  Ref<SceneObject> BattleObject;
};

}  // namespace Zemlo
