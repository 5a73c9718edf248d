#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>

#include "framework/core/EventsHub.h"

namespace Zemlo {

class BattleLog;
class Root;

struct BattleScoreChangedConfig {
  std::int64_t BattleId = 0;
  std::int64_t GuildId = 0;  // the guild that scored
  std::int32_t Outpost = 0;  // number of finished lines
  std::int32_t Score1 = 0, Score2 = 0;
  bool Won = false;  // team 1 scored
  std::int32_t OldScore1 = 0, OldScore2 = 0;
};

// Invokes a callback when either guild scores in a battle.
class BattleScoreTracker : public Tracked, public IEventListener<BattleLog> {
 public:
  using GetBattleId = std::function<std::int64_t()>;  // returns less than 1 if there is no battle
  using OnScoreChanged = std::function<void(const BattleScoreChangedConfig&)>;
  BattleScoreTracker(std::shared_ptr<Root> root, EventsHub* eventsHub, GetBattleId battleId, OnScoreChanged callback);

  void OnEvent(BattleLog&) override { UpdateBattle(); }
  void Clear();

 private:
  void UpdateBattle();

  const std::shared_ptr<Root> _root;
  const GetBattleId _getBattleId;
  const OnScoreChanged _callback;
  std::optional<std::int64_t> _battleId;
  std::int32_t _score1 = 0, _score2 = 0;
};

}  // namespace Zemlo
