#include "game/battle/logic/BattleLinesOrder.h"

#include "game/model/Live.h"
#include "game/model/battle/BattleActionsBase.h"

namespace Zemlo {

TYPE(BattleLinesOrder, Component) {
  Field("_reverse", &BattleLinesOrder::_reverse);
}

std::vector<std::int32_t> BattleLinesOrder::Get(std::int64_t battleId) const {
  const auto battle = FindBattle(battleId);
  std::vector<std::int32_t> lines;
  if (!battle || !battle->Lines) return lines;
  for (const auto& [line, fighters] : battle->Lines->Value()) lines.push_back(line);
  std::ranges::sort(lines);
  if (_reverse) std::ranges::reverse(lines);
  return lines;
}

}  // namespace Zemlo
