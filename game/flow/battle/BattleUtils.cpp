#include "game/flow/battle/BattleUtils.h"

#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleActionsBase.h"

namespace Zemlo {

bool BattleUtils::SwapSide(std::optional<std::int64_t> battleId) {
  const Root* root = DataProvider::CurrentRoot();
  const auto battle = root && battleId ? GetOrDefault(root->BattleLog, *battleId) : nullptr;
  if (!battle || battle->Type() == BattleType::BossEvent || !battle->Actions()) return false;
  return battle->Actions()->GetTeam2Side() == BattleGuildSide::Left;
}

}  // namespace Zemlo
