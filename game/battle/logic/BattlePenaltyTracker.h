#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>

#include "framework/core/EventsHub.h"
#include "game/flow/utils/TimedCall.h"

namespace Zemlo {

class BattleLog;
class Root;

struct BattlePenaltyStartedConfig {
  std::int64_t BattleId = 0;
  std::int32_t LineIndex = 0;
  std::int64_t PenaltyTs = 0;  // the server time at which the window opened
  std::int64_t LineEndTs = 0;
};

// Calls back when the penalty window of the watched battle opens, once per line.
class BattlePenaltyTracker : public Tracked, public IEventListener<BattleLog> {
 public:
  using GetBattleId = std::function<std::int64_t()>;  // returns less than 1 if there is no battle
  using OnPenaltyStarted = std::function<void(const BattlePenaltyStartedConfig&)>;
  BattlePenaltyTracker(std::shared_ptr<Root> data, EventsHub* eventsHub, GetBattleId battleGetter,
                       OnPenaltyStarted onPenaltyStarted);

  // The number of finished lines at the last update. A line that ends between two updates is not announced late.
  std::optional<std::int32_t> FinishedLinesCache;

  void OnEvent(BattleLog&) override { UpdateBattle(); }
  void UpdateBattle();
  void Clear();

 private:
  const std::shared_ptr<Root> _data;
  const GetBattleId _battleGetter;
  const OnPenaltyStarted _onPenaltyStarted;
  std::optional<std::int64_t> _battleId;  // seen at the last update
  std::int32_t _showedForLineIndex = -1;
  TimedCall _recheck;
};

}  // namespace Zemlo
