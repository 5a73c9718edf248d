/*
 * Adds two commands that open a line of a battle by number: one for the player's running battle,
 * the other for a battle given by id. Lines are counted from 1 in the commands and from 0 in the
 * code. An empty answer means that the screen was requested, while a text tells why it was not.
 */
#include "engine/base/Command.h"
#include "game/battle/logic/BattleScreens.h"
#include "game/flow/GameServices.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/battle/IBattleLogic.h"

namespace Zemlo {

namespace {

// Without a number, the line that the player should play now.
std::string ShowLine(int number) {
  auto* logic = FindService<IBattleLogic>();
  if (logic == nullptr) return "the game is not ready";
  IBattleLogic::Battles running, finished;
  logic->GetHomeBattles(GameServices::GetCurrentTimestamp(), running, finished);
  if (running.empty()) return "there is no battle";
  const auto& battle = running.front();
  // Number 3 becomes index 2. If there is no line to play, -1 fails the range check below.
  const std::int32_t line = number == 0 ? logic->GetLineToPlay(battle).value_or(-1) : number - 1;
  if (line < 0 || line >= battle->LinesCount.Value()) return "there is no such line";
  logic->OpenBattlePanel(battle, line);
  return "";
}

std::string WatchLine(std::int64_t battleId, int number) {
  // Neither id nor line is checked here, as the battle need not be known yet.
  ShowBattleScreen<BattlePanelConfig>(PanelType::Battle, std::make_shared<BattlePanelConfig>(battleId, number - 1));
  return "";
}

}  // namespace

COMMANDS("battle.") {
  Command("show", &ShowLine, "opens a line of the guild's battle", {Arg("line").Default("0")});
  Command("watch", &WatchLine, "shows a line of any battle", {"battle", "line"});
}

}  // namespace Zemlo
