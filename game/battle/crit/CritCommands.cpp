/*
 * Registers the command crit.show, which opens a crit panel by name with a result filled in by
 * hand. Battle, line and opponent come from the first running battle. The command returns an empty
 * text on success and otherwise a short reason.
 */
#include "engine/base/Command.h"
#include "game/flow/GameServices.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/shell/contracts/configs/CritAttackConfig.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

namespace {

// Opens a crit panel with the first opponent of the battle that is being fought. Nothing is won.
std::string ShowCrit(const std::string& panel, bool isBlocked) {
  auto* logic = FindService<IBattleLogic>();
  if (logic == nullptr) return "the game is not ready";
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  IBattleLogic::Battles running, finished;
  logic->GetHomeBattles(now, running, finished);
  std::optional<std::int64_t> battleId;
  std::optional<std::int32_t> lineIndex;
  auto result = std::make_shared<CritResult>();
  result->Blocked = isBlocked;
  result->OpponentShieldsLeft = 2;
  // Without a running battle the panel still opens, but battle, line and opponent stay unset.
  if (!running.empty()) {
    BattleActionsBase& queries = *running.front()->Actions();
    battleId = running.front()->Id;
    for (std::int32_t line = 0; line < running.front()->LinesCount.Value(); ++line) {
      // The loop does not stop at a match, so the last line whose time span contains the present
      // wins.
      if (queries.GetLineTimestamps(line).Contains(now)) lineIndex = line;
    }
    const auto teams = queries.GetTeams(lineIndex.value_or(0));
    // The opponents are on the other side: Team2 if the player's team is on the left.
    const auto& opponents = queries.IsMyTeamLeft() ? teams.Team2 : teams.Team1;
    if (!opponents.empty()) result->OpponentId = opponents.front()->Id.Value();
  }
  const auto config =
      std::make_shared<CritAttackConfig>(result, false, Live().UpdateNumber(), battleId, lineIndex, nullptr);
  return PanelsManager::Show(panel, config) ? "" : "the panel was not shown; see the log";
}

}  // namespace

COMMANDS("crit.") {
  Command("show", &ShowCrit,
          "opens a crit panel: CritAttack, TutorialCritPenalty, ReversedPassCrit, ReversedPassAttack, PenaltyShot, "
          "LongPassCrit, DribbleCritAttack or TakeOverCrit",
          {"panel", Arg("blocked").Default("false")});
}

}  // namespace Zemlo
