/*
 * Maps the short keys of the static boss tables to named fields and registers the two tables under
 * their group names. Bosses are found by a numeric id, rewards by a text key made of season and
 * place.
 */
#include "game/events/boss/model/StaticBossEvents.h"

#include "engine/base/Format.h"
#include "framework/staticdata/StaticData.h"

namespace Zemlo {

TYPE(StaticBossEvent, Bridge) {
  Member("d", &StaticBossEvent::Duration);
  Member("m", &StaticBossEvent::Type);
  Member("nt", &StaticBossEvent::NameTagId);
  Member("gm", &StaticBossEvent::GoldMultiplier);
  Member("gcm", &StaticBossEvent::GoldCritMultiplier);
  Member("i", &StaticBossEvent::SkirmishReminderPopupBackgroundAssetId);
  Member("p", &StaticBossEvent::PopupBackgroundAssetId);
  Member("l", &StaticBossEvent::LocationAssetId);
  Member("i2", &StaticBossEvent::HomeIconAssetId);
  Member("i3", &StaticBossEvent::HomeBannerAssetId);
  Member("i4", &StaticBossEvent::BossAssetId);
  Member("i5", &StaticBossEvent::CritBackgroundAssetId);
  Member("i6", &StaticBossEvent::RankingBannerAssetId);
  Member("i7", &StaticBossEvent::RewardPopupAssetId);
}
TYPE(StaticBossEventReward, Bridge) {
  Member("reward", &StaticBossEventReward::Reward);
}

static const Data::StaticGroup<StaticBossEvents> bossEventsGroup("static_rushevents");
static const Data::StaticGroup<StaticBossEventRewards> bossEventRewardsGroup("static_rusheventrewards");

// The season comes first in the key although it is the second argument. Place 3 in season 12 tries
// "12_3" and then "0_3". The fallback works per place, so a season may override just some rows,
// and the result is empty if both are missing.
StaticBossEventRewards::Held StaticBossEventRewards::Get(std::int32_t no, std::int32_t seasonNo) const {
  const Held& own = Get(Format("{0}_{1}", seasonNo, no));
  return own ? own : Get(Format("0_{0}", no));
}

}  // namespace Zemlo
