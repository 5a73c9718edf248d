/*
 * Ties the short keys of the card event configuration to the fields that hold their values, and
 * names the data group for each table. StaticCollectibleDecks follows the ids found here: DeckIds
 * lead to sets, and an exchange event's CollectiblesEventId leads to a card event.
 */
#include "game/cards/core/config/StaticCollectibleEvents.h"

#include "framework/staticdata/StaticData.h"

namespace Zemlo {

TYPE(StaticCollectibleEvent, Bridge) {
  Member("d", &StaticCollectibleEvent::DeckIds);
  Member("nt", &StaticCollectibleEvent::NameTag);
  Member("a1", &StaticCollectibleEvent::CollectiblesHubPanelIconAssetId);
  Member("s2", &StaticCollectibleEvent::InfoPopupAssetId);
  Member("a3", &StaticCollectibleEvent::EventCoverAssetId);
  Member("rew", &StaticCollectibleEvent::RewardsId);
}
TYPE(StaticCollectiblesSetReward, Bridge) {
  Member("id", &StaticCollectiblesSetReward::Id);
  // Short keys count only within their type: a1 fills a different field in each of the three types
  // that use it.
  Member("a1", &StaticCollectiblesSetReward::IconAssetId);
  Member("reward", &StaticCollectiblesSetReward::Reward);
}
// Lists no members of its own, since Key, the only field it adds, is set through SetKey.
TYPE(StaticCollectibleEventReward, StaticMilestoneReward) {}
TYPE(StaticExchangeEvent, Bridge) {
  Member("id", &StaticExchangeEvent::Id);
  Member("a1", &StaticExchangeEvent::HomeIconAssetId);
  Member("ce", &StaticExchangeEvent::CollectiblesEventId);
  Member("t", &StaticExchangeEvent::Type);
  Member("nt", &StaticExchangeEvent::NameTag);
}

static const Data::StaticGroup<StaticCollectibleEvents> CollectibleEventsGroup("static_cardevents");
static const Data::StaticGroup<StaticCollectiblesSetRewards> SetRewardsGroup("static_carddeckrewards");
static const Data::StaticGroup<StaticCollectibleEventRewards> EventRewardsGroup("static_cardeventrewards");
static const Data::StaticGroup<StaticExchangeEvents> ExchangeEventsGroup("static_cardexchangeevents");

}  // namespace Zemlo
