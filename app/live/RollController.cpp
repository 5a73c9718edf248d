/*
 * Looks through the battle log for the line of the player's own battle whose time span contains
 * the current timestamp.
 */
#include "app/live/RollController.h"

#include "engine/base/Type.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/battle/Battle.h"
#include "game/model/battle/BattleActions.h"

namespace Wavecrest {

TYPE(RollController, PartControllerBase) {}

BattleActions& RollController::Place::Actions() const {
  // Places returned by Current have actions, since battles without them are skipped there.
  return *Battle->GetActions<BattleActions>();
}

std::optional<RollController::Place> RollController::Current() const {
  const auto& log = GameServices::Data()->BattleLog;
  if (!log) return {};
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  for (const auto& battle : log->GetAllBattles()) {
    auto* actions = battle->GetActions<BattleActions>();
    if (actions == nullptr || !actions->IsMyBattle()) continue;
    for (std::int32_t line = 0; line < actions->GetLinesCount(); ++line) {
      const auto times = actions->GetLineTimestamps(line);
      // The first match wins, and the Place shares ownership of its battle.
      if (times.Contains(now)) return Place{battle, line, times.End};
    }
  }
  return {};
}

}  // namespace Wavecrest
