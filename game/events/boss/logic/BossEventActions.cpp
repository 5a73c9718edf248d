/*
 * Computes the teams, the score and the ranking of a boss battle. GetTeams puts all fighters into
 * the first team, and both the line score and the ranking build on that.
 */
#include "game/events/boss/logic/BossEventActions.h"

#include <tuple>

#include "engine/math/Saturated.h"

namespace Zemlo {

bool BossEventActions::IsSkirmishModeActive(std::int64_t now) {
  // The end is exclusive. With an end at 10000 the mode is active from 8200 to 9999.
  return GetStartSkirmishTimestamp() <= now && now < GetEndTimestamp();
}

BattleActionsBase::Teams BossEventActions::GetTeams(std::int32_t lineIndex, bool clearCache) {
  Teams teams = BattleActionsBase::GetTeams(lineIndex, clearCache);
  std::ranges::move(teams.Team2, std::back_inserter(teams.Team1));
  teams.Team2.clear();
  return teams;
}

BattleActionsBase::Score BossEventActions::GetLineScore(std::int32_t lineIndex) {
  Score score;
  // Empty places count as 0, and Team2 keeps its initial score.
  for (const Fighter& fighter : GetTeams(lineIndex).Team1)
    AddSaturated(score.Team1, fighter ? fighter->Score.Value() : 0);
  return score;
}

BattleActionsBase::FighterList BossEventActions::GetLineFighters(std::int64_t playerId, std::int64_t delayedScore) {
  FighterList fighters = GetTeams(0).Team1;
  // Sorted in descending order: empty places come last, line owners first, then higher scores. A
  // score of 500 with 120 points delayed ranks as 380.
  const auto rank = [&](const Fighter& fighter) {
    if (!fighter) return std::tuple(false, std::int32_t{0}, std::int64_t{0});
    const std::int64_t delayed = fighter->Id.Value() == playerId ? delayedScore : 0;
    return std::tuple(true, fighter->LineOwner.Value(), fighter->Score.Value() - delayed);
  };
  std::ranges::stable_sort(fighters, std::greater(), rank);
  return fighters;
}

}  // namespace Zemlo
