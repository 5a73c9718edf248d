/*
 * Binds the boss schedule and the player's streaks to their keys in the game's data, and filters
 * both by a time that the caller passes in. The filters leave the stored data as it is, so expired
 * streaks stay in the map.
 */
#include "game/events/boss/model/BossEvents.h"

#include "framework/data/RootMembers.h"

namespace Zemlo {

TYPE(BossEvent, Bridge) {
  Member("id", &BossEvent::Id);
  Member("start_ts", &BossEvent::StartTimestamp);
}
TYPE(BossEventStreak, Bridge) {
  Member("multiplier", &BossEventStreak::Multiplier);
  Member("expts", &BossEventStreak::ExpiredTimestamp);
}

static const Data::RootMember<BossEvents> BossEventsMember("rush_events");
static const Data::RootMember<BossEventStreaks> BossEventStreaksMember("rush_event_streak");

std::vector<std::shared_ptr<BossEvent>> BossEvents::GetFutureEvents(std::int64_t now) const {
  std::vector<std::shared_ptr<BossEvent>> events;
  for (const auto& event : Value()) {
    // An event that starts exactly now is no longer a future one.
    if (event && event->StartTimestamp > now) events.push_back(event);
  }
  return events;
}

std::shared_ptr<BossEventStreak> BossEventStreaks::GetBossEventStreak(std::int64_t battleId, std::int64_t now) const {
  const auto streak = Get(battleId);
  // A streak without a sent expiry does not expire. With an expiry of 100 it is returned at 99 and
  // is gone at 100.
  const bool hasExpired = streak && streak->ExpiredTimestamp.IsSent() && streak->ExpiredTimestamp.Value() <= now;
  return hasExpired ? nullptr : streak;
}

}  // namespace Zemlo
