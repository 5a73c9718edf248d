/*
 * Binds the static data of events, milestone rewards and global rewards to the short keys it is
 * read by, and registers the groups and settings that hold it. An event points to its rewards by
 * id, so whether it has a global ranking comes from a lookup in another group.
 */
#include "game/events/hitthree/model/StaticHitThreeEvents.h"

#include "framework/staticdata/StaticData.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

TYPE(StaticHitThreeEvent, Bridge) {
  Member("n", &StaticHitThreeEvent::Name);
  Member("d", &StaticHitThreeEvent::DurationHours);
  Member("t", &StaticHitThreeEvent::Type);
  Member("hit_pts", &StaticHitThreeEvent::HitPoints);
  Member("c", &StaticHitThreeEvent::Color);
  Member("r", &StaticHitThreeEvent::RewardId);
  Member("a_button", &StaticHitThreeEvent::AssetButtonId);
  Member("a_banner", &StaticHitThreeEvent::AssetBannerId);
  Member("a_currency", &StaticHitThreeEvent::AssetCurrencyId);
  Member("a_dice", &StaticHitThreeEvent::DiceAssetId);
  Member("g_rew", &StaticHitThreeEvent::GlobalRewards);
}
TYPE(StaticHitThreeEventReward, StaticMilestoneReward) {
  Member("n", &StaticHitThreeEventReward::Name);
  Member("c", &StaticHitThreeEventReward::Color);
  Member("reward_ranking", &StaticHitThreeEventReward::RewardRanking);
}

static const Data::StaticGroup<StaticHitThreeEvents> hitThreeEventsGroup("static_hitthreeevents");
static const Data::StaticGroup<StaticHitThreeEventRewards> hitThreeRewardsGroup("static_hitthreeeventrewards");
static const Data::StaticGroup<StaticHitThreeEventGlobalRewards> hitThreeGlobalRewardsGroup(
    "static_hitthreeeventglobalrewards");
static const SettingsExtension<HitThreeGameSettings> hitThreeSettings;

// The id alone proves nothing: an event whose GlobalRewards has no entry in the group counts as
// having no global ranking.
bool StaticHitThreeEvent::HasGlobalRanking() const {
  return GameServices::StaticData()->Get<StaticHitThreeEventGlobalRewards>().Get(GlobalRewards) != nullptr;
}

// The place is passed on as it is, counted from 1. Without ranking rewards the result is empty,
// which callers treat as nothing to show.
Configs StaticHitThreeEventReward::GetRankingRewards(std::int32_t place) const {
  return RewardRanking ? RewardRanking->GetRewards(place) : Configs();
}

}  // namespace Zemlo
