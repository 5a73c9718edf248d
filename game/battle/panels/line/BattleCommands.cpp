#include "engine/base/Command.h"
#include "game/battle/logic/BattleScreens.h"
#include "game/flow/GameServices.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/battle/IBattleLogic.h"

namespace Zemlo {

namespace {

// Without a number, the line that is being played.
std::string ShowLine(int number) {
  auto* logic = GameServices::TryGetService<IBattleLogic>();
  if (logic == nullptr || GameServices::Data() == nullptr) return "the game is not ready";
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  IBattleLogic::Battles running, finished;
  logic->GetHomeBattles(now, running, finished);
  if (running.empty()) return "there is no battle";
  const auto& battle = running.front();
  std::int32_t line = number - 1;
  for (std::int32_t index = 0; number == 0 && index < battle->LinesCount.Value(); ++index) {
    if (battle->Actions()->GetLineTimestamps(index).Contains(now)) line = index;
  }
  if (line < 0 || line >= battle->LinesCount.Value()) return "there is no such line";
  logic->OpenBattlePanel(battle, line, false);
  return "";
}

std::string WatchLine(std::int64_t battleId, int number) {
  ShowBattleScreen<BattlePanelConfig>(PanelType::Battle,
                                      std::make_shared<BattlePanelConfig>(battleId, number - 1, true));
  return "";
}

}  // namespace

COMMANDS("battle.") {
  Command("show", &ShowLine, "opens a line of the guild's battle", {Arg("line").Default("0")});
  Command("watch", &WatchLine, "shows a line of any battle as a preview", {"battle", "line"});
}

}  // namespace Zemlo
