/*
 * Calls back when the penalty window opens on the current line of the watched battle. Battle log
 * events and a timer set for the opening moment run the same update, which compares the battle and
 * line with those stored before. An update that finds a different battle or line announces
 * nothing.
 */
#include "game/battle/logic/BattlePenaltyTracker.h"

#include "game/battle/logic/PenaltyWindow.h"

namespace Zemlo {

BattlePenaltyTracker::BattlePenaltyTracker(std::shared_ptr<Root> data, EventsHub* eventsHub, GetBattleId battleGetter,
                                           OnPenaltyStarted onPenaltyStarted)
    : _data(std::move(data)), _battleGetter(std::move(battleGetter)), _onPenaltyStarted(std::move(onPenaltyStarted)) {
  if (eventsHub != nullptr) eventsHub->Subscribe<BattleLog>(this);
}

void BattlePenaltyTracker::Clear() {
  _recheck.Cancel();
  _battleId.reset();
  FinishedLinesCache.reset();
  _showedForLineIndex = -1;
}

void BattlePenaltyTracker::UpdateBattle() {
  _recheck.Cancel();
  const std::int64_t id = _battleGetter ? _battleGetter() : 0;
  const std::int64_t now = _data->ServerTimestamp.GetCurrentTimestamp();
  const auto battle = id > 0 ? GetOrDefault(_data->BattleLog, id) : nullptr;
  auto* actions = QueriesOf<BattleActions>(battle);
  if (actions == nullptr || actions->GetEndTimestamp() < now) {
    _battleId.reset();
    return;
  }

  if (_battleId != id) _showedForLineIndex = -1;
  const bool wasSeen = std::exchange(_battleId, id) == id;
  const std::int32_t line = battle->FinishedLinesCount.Value();
  const bool isSameLine = std::exchange(FinishedLinesCache, line).value_or(line) == line;
  const std::int64_t opensAt = SeasonBattleActionsExtensions::GetLineTimestampForPenalty(*actions, line);
  if (now < opensAt) {
    // Battle and line are already stored here, so the timed update can find them unchanged and
    // announce the opening.
    _recheck.Schedule(opensAt, [this] { UpdateBattle(); });
    return;
  }
  if (!wasSeen || !isSameLine || line == _showedForLineIndex || actions->IsLineFinished(line, now)) return;
  // Stored before the callback, so that an update started from inside it does not announce the
  // line again.
  _showedForLineIndex = line;
  if (!_onPenaltyStarted) return;
  const std::int64_t endsAt = actions->GetLineTimestamps(line).End;
  _onPenaltyStarted({.BattleId = id, .LineIndex = line, .PenaltyTs = opensAt, .LineEndTs = endsAt});
}

}  // namespace Zemlo
