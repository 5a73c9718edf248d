/*
 * Decides whether a battle's teams trade places on screen; an unknown battle, a boss event or
 * missing actions mean no swap.
 */
#include "game/flow/battle/BattleUtils.h"

#include "game/model/battle/BattleActionsBase.h"

namespace Zemlo {

bool BattleUtils::SwapSide(std::optional<std::int64_t> battleId) {
  const auto battle = battleId ? FindBattle(*battleId) : nullptr;
  if (!battle || battle->Type() == BattleType::BossEvent || !battle->Actions()) return false;
  return battle->Actions()->GetTeam2Side() == BattleGuildSide::Left;
}

}  // namespace Zemlo
