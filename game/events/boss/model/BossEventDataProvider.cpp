#include "game/events/boss/model/BossEventDataProvider.h"

#include "game/config/StaticData.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/league/Season.h"

namespace Zemlo {

std::shared_ptr<BossEvents> BossEventDataProvider::Events() {
  Root* root = GameServices::Data();
  return root == nullptr ? nullptr : root->Get<BossEvents>();
}

std::shared_ptr<BossEventStreak> BossEventDataProvider::Streak(std::int64_t battleId) {
  Root* root = GameServices::Data();
  const auto streaks = root == nullptr ? nullptr : root->Get<BossEventStreaks>();
  return streaks ? streaks->GetBossEventStreak(battleId, GameServices::GetCurrentTimestamp()) : nullptr;
}

std::shared_ptr<Battle> BossEventDataProvider::FindBattle(std::int64_t battleId) {
  return GetOrDefault(Live().BattleLog, battleId);
}

std::shared_ptr<StaticBossEvent> BossEventDataProvider::Event(std::int64_t id) {
  StaticData* data = GameServices::StaticData();
  return data == nullptr ? nullptr : data->Get<StaticBossEvents>().Get(id);
}

std::shared_ptr<StaticBossEvent> BossEventDataProvider::EventOf(const std::shared_ptr<Battle>& battle) {
  return Event(battle ? battle->EventId.Value() : 0);
}

ItemConfigs BossEventDataProvider::Rewards(std::int32_t place) {
  StaticData* data = GameServices::StaticData();
  if (data == nullptr) return {};
  const Root& root = Live();
  const std::int32_t season = root.Season ? root.Season->No.Value() : 0;
  const auto row = data->Get<StaticBossEventRewards>().Get(place, season);
  if (!row || !row->Reward) return {};
  const Configs rewards = row->Reward->Get();
  return {rewards.begin(), rewards.end()};
}

}  // namespace Zemlo
