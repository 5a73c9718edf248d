#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>

#include "framework/core/EventsHub.h"

namespace Zemlo {

class BattleLog;
class Root;

// Calls back when the watched battle enters overtime, once per battle.
class BattleOvertimeTracker : public Tracked, public IEventListener<BattleLog> {
 public:
  using GetBattleId = std::function<std::int64_t()>;  // returns less than 1 if there is no battle
  using OnOvertimeStarted = std::function<void(std::int64_t battleId)>;
  BattleOvertimeTracker(std::shared_ptr<Root> data, EventsHub* eventsHub, GetBattleId battleGetter,
                        OnOvertimeStarted onOvertimeStarted);

  void OnEvent(BattleLog&) override { UpdateBattle(); }
  void UpdateBattle();
  void Clear() { _announcedBattleId.reset(); }

 private:
  const std::shared_ptr<Root> _data;
  const GetBattleId _battleGetter;
  const OnOvertimeStarted _onOvertimeStarted;
  std::optional<std::int64_t> _announcedBattleId;
};

}  // namespace Zemlo
