#pragma once

#include <cstdint>
#include <memory>

#include "game/events/boss/model/BossEvents.h"
#include "game/events/boss/model/StaticBossEvents.h"

namespace Zemlo {

class Battle;

// The boss events' part of the game's data. Everything is null while the data is missing.
struct BossEventDataProvider {
  static std::shared_ptr<BossEvents> Events();
  // The player's streak in a boss battle, unless it has expired.
  static std::shared_ptr<BossEventStreak> Streak(std::int64_t battleId);
  static std::shared_ptr<Battle> FindBattle(std::int64_t battleId);

  static std::shared_ptr<StaticBossEvent> Event(std::int64_t id);
  static std::shared_ptr<StaticBossEvent> EventOf(const std::shared_ptr<Battle>& battle);  // `battle` may be null
  // The reward for a place in the current season.
  static ItemConfigs Rewards(std::int32_t place);
};

}  // namespace Zemlo
