/*
 * Reveals the entries of a penalty window one after another as the game's clock advances. Refresh
 * reads the window's start and end, spreads the entries evenly over it and gives each its time. An
 * entry whose time has passed shows itself at once, and the others check the clock every second.
 * Refresh may run many times for one line, so Setup replaces any earlier wait.
 */
#include "game/battle/panels/penalty/BattlePenaltyLogs.h"

#include <cmath>

#include "game/battle/logic/PenaltyWindow.h"
#include "game/flow/GameServices.h"
#include "game/shell/settings/ProductLocalData.h"
#include "game/shell/settings/StaticGameSettingsExtensions.h"

namespace Zemlo {

TYPE(BattlePenaltyLog, Component) {
  Field("_switch", &BattlePenaltyLog::_switch);
  Event("_onHappened", &BattlePenaltyLog::_onHappened);
}
TYPE(BattlePenaltyLogs, BattleLineCollectable) {
  Field("_switch", &BattlePenaltyLogs::_switch);
  Field("_hasWindow", &BattlePenaltyLogs::_hasWindow).Optional();
  Field("_logs", &BattlePenaltyLogs::_logs);
  Handler("OnPenaltyStart", &BattlePenaltyLogs::Refresh);
}

void BattlePenaltyLog::Setup(std::int64_t showTs, std::function<bool()> showRequirements) {
  _showTs = showTs;
  _showRequirements = std::move(showRequirements);
  StopSequence(_reveal);
  if (GameServices::GetCurrentTimestamp() >= showTs) {
    Show();
  } else {
    _switch->SetState(0);
    _reveal = StartSequence(Wait());
  }
}

Sequence BattlePenaltyLog::Wait() {
  while (GameServices::GetCurrentTimestamp() < _showTs) co_await Seconds(1);
  Show();
}

void BattlePenaltyLog::Show() {
  // The requirement is asked once, when the time has come. If it fails, the entry stays hidden
  // until the next Setup.
  const bool isShown = !_showRequirements || _showRequirements();
  // The old state must be read before SetState below, or a repeated Refresh could not tell a
  // visible entry from a new one.
  const bool isNew = isShown && _switch->State() != 1 && HasJustHappened(_showTs);
  _switch->SetState(isShown);
  if (isNew) _onHappened.Invoke();
}

// Halves are rounded to the even second.
std::int64_t BattlePenaltyLogs::StepOf(std::int64_t windowSeconds, std::size_t logsCount) {
  // With one entry the divisor would be 0, and with none the unsigned subtraction would wrap
  // around.
  if (logsCount < 2) return 0;
  // A window of 60 seconds with 5 entries gives 15, and one of 50 seconds gives 12, from 12.5.
  return std::lrint(static_cast<float>(windowSeconds) / static_cast<float>(logsCount - 1));
}

void BattlePenaltyLogs::Refresh() {
  if (!IsRunning()) return;
  const BattlePtr& battle = CurrentBattle();
  const std::int32_t line = LineIndex().value_or(0);
  auto* queries = QueriesOf<BattleActions>(battle);
  const bool isShown = queries != nullptr && (SeasonBattleActionsExtensions::IsPenaltyScoring(*queries, line) ||
                                              queries->IsLineFinished(line, GameServices::GetCurrentTimestamp()));
  _switch->SetState(isShown);
  const std::int64_t start =
      queries == nullptr ? 0 : SeasonBattleActionsExtensions::GetLineTimestampForPenalty(*queries, line);
  const std::int64_t end = LineTimestamps().End;
  SetStateSafe(_hasWindow, start < end);
  const std::int64_t step = StepOf(end - start, _logs.size());
  for (std::size_t index = 0; index < _logs.size(); ++index) {
    if (index + 1 < _logs.size()) {
      // With start 1000, end 1060 and 5 entries, these appear at 1000, 1015, 1030 and 1045, and
      // the last one at 1061.
      _logs[index]->Setup(start + static_cast<std::int64_t>(index) * step, {});
    } else {
      _logs[index]->Setup(end + 1, [this] {
        const auto* localData = ZevovoVarizEzevOdavude::LocalData();
        // IsLineCounted comes first because it also proves that the battle and the line index
        // exist before they are dereferenced.
        const bool isDecided = IsLineCounted() && GetOrDefault(CurrentBattle()->LineResults, *LineIndex()) != 0;
        // While the shot is in progress the entry stays hidden. PenaltyShotFinished then runs
        // Refresh, which asks again.
        return isDecided && (localData == nullptr || !localData->PenaltyShotInProgress);
      });
    }
  }
}

bool BattlePenaltyLogs::IsLineCounted() {
  const BattlePtr& battle = CurrentBattle();
  return battle && LineIndex() && *LineIndex() < battle->FinishedLinesCount.Value();
}

}  // namespace Zemlo
