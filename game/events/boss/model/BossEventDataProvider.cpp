/*
 * Looks up boss data for the panels, so that they need not know which container holds it. Live
 * state comes from the game's root and fixed configuration from the static data, and nothing is
 * cached between calls.
 */
#include "game/events/boss/model/BossEventDataProvider.h"

#include "game/config/StaticData.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/battle/Battle.h"
#include "game/model/league/Season.h"

namespace Zemlo {

std::shared_ptr<BossEvents> BossEventDataProvider::Events() {
  return Live().Get<BossEvents>();
}

std::shared_ptr<BossEventStreak> BossEventDataProvider::Streak(std::int64_t battleId) {
  const auto& streaks = Live().Get<BossEventStreaks>();
  // The expiry is checked against the current time on each call, so a streak can turn null between
  // two calls.
  return streaks ? streaks->GetBossEventStreak(battleId, GameServices::GetCurrentTimestamp()) : nullptr;
}

std::shared_ptr<Battle> BossEventDataProvider::FindBattle(std::int64_t battleId) {
  return GetOrDefault(Live().BattleLog, battleId);
}

std::shared_ptr<StaticBossEvent> BossEventDataProvider::Event(std::int64_t id) {
  return GameServices::StaticData()->Get<StaticBossEvents>().Get(id);
}

std::shared_ptr<StaticBossEvent> BossEventDataProvider::EventOf(const std::shared_ptr<Battle>& battle) {
  return Event(battle ? battle->EventId.Value() : 0);
}

ItemConfigs BossEventDataProvider::Rewards(std::int32_t place) {
  const auto& season = Live().Season;
  // Without a season the number is 0, which selects the shared rows: place 3 then looks up "0_3".
  const auto row =
      GameServices::StaticData()->Get<StaticBossEventRewards>().Get(place, season ? season->No.Value() : 0);
  if (!row || !row->Reward) return {};
  const Configs rewards = row->Reward->Get();
  return {rewards.begin(), rewards.end()};
}

}  // namespace Zemlo
