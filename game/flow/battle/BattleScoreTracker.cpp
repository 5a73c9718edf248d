/*
 * Listens for battle log events and compares the battle's score with the one stored at the
 * previous event. The stored id tells whether that score belongs to the same battle; without a
 * match the new score is only recorded.
 */
#include "game/flow/battle/BattleScoreTracker.h"

#include "game/model/Root.h"
#include "game/model/battle/BattleActions.h"

namespace Zemlo {

BattleScoreTracker::BattleScoreTracker(std::shared_ptr<Root> root, EventsHub* eventsHub, GetBattleId battleId,
                                       OnScoreChanged callback)
    : _root(std::move(root)), _getBattleId(std::move(battleId)), _callback(std::move(callback)) {
  if (eventsHub) eventsHub->Subscribe<BattleLog>(this);
}

void BattleScoreTracker::Clear() {
  // With no id stored, the next update records the score without a callback.
  _battleId.reset();
  _score1 = _score2 = 0;
}

void BattleScoreTracker::UpdateBattle() {
  const std::int64_t id = _getBattleId ? _getBattleId() : 0;
  const auto battle = id > 0 ? GetOrDefault(_root->BattleLog, id) : nullptr;
  if (!battle) {
    _battleId.reset();
    return;
  }

  auto* actions = battle->GetActions<BattleActions>();
  const auto result = actions ? actions->GetResult() : BattleActions::Score();
  const auto score1 = static_cast<std::int32_t>(result.Team1), score2 = static_cast<std::int32_t>(result.Team2);
  // Scores are stored before the return below, so a rise is reported once: going from 1:0 to 2:0
  // calls back with OldScore1 1 and Score1 2.
  const std::int32_t old1 = std::exchange(_score1, score1), old2 = std::exchange(_score2, score2);
  const bool hasScored1 = score1 > old1, hasScored2 = score2 > old2;
  // The first update for a battle only records the score.
  if (std::exchange(_battleId, id) != id || !actions || (!hasScored1 && !hasScored2) || !_callback) return;
  _callback({.BattleId = id,
             .GuildId = hasScored1 ? actions->GetTeam1Id(true) : actions->GetTeam2Id(true),
             .Outpost = battle->FinishedLinesCount.Value(),
             .Score1 = score1,
             .Score2 = score2,
             .Won = hasScored1,
             .OldScore1 = old1,
             .OldScore2 = old2});
}

}  // namespace Zemlo
