/*
 * Works out when the penalty window of a line opens and who shoots in it. The opening moment is
 * the line's end minus a length taken from the settings, and the check for an open window is built
 * on that same moment. Scorer and opponent share one score comparison, so the same score puts them
 * on opposite teams.
 */
#include "game/battle/logic/PenaltyWindow.h"

#include "game/shell/settings/StaticGameSettingsExtensions.h"

namespace Zemlo {

namespace {

// A setting that is longer than a short line would leave no time to roll.
std::int64_t PenaltySeconds(const BattleActions::Span& line) {
  auto* settings = StaticGameSettingsExtensions::Find();
  const std::int64_t seconds = settings == nullptr ? 0 : settings->PenaltySecondsBeforeEnd.Value();
  // The window takes at most a quarter of the line: in a line of 1000 seconds a setting of 300
  // becomes 250, while 60 stays 60. A missing or negative setting gives 0. The inner maximum keeps
  // the upper bound from falling below the lower one, which clamp does not allow.
  return std::clamp<std::int64_t>(seconds, 0, std::max<std::int64_t>(0, line.End - line.Start) / 4);
}

bool IsSecondBehind(BattleActions& actions, std::int32_t lineIndex) {
  const BattleActions::Score score = actions.GetLineScore(lineIndex);
  // The comparison is strict: 3:2 makes Team1 the shooter, 3:3 and 2:3 make it Team2.
  return score.Team2 < score.Team1;
}

BattleActions::Fighter FirstOf(const BattleActions::FighterList& owners) {
  return owners.empty() ? nullptr : owners.front();
}

}  // namespace

std::int64_t SeasonBattleActionsExtensions::GetLineTimestampForPenalty(BattleActions& actions, std::int32_t lineIndex) {
  const BattleActions::Span line = actions.GetLineTimestamps(lineIndex);
  return line.End - PenaltySeconds(line);
}

bool SeasonBattleActionsExtensions::IsPenaltyScoring(BattleActions& actions, std::int32_t lineIndex) {
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  // The opening moment alone would keep the window open after the line has ended, so the line must
  // also contain the present.
  return actions.GetLineTimestamps(lineIndex).Contains(now) && now >= GetLineTimestampForPenalty(actions, lineIndex);
}

BattleActions::Fighter SeasonBattleActionsExtensions::GetGoalScorer(BattleActions& actions, std::int32_t lineIndex) {
  const BattleActions::LineOwners owners = actions.GetLineOwners(lineIndex);
  return FirstOf(IsSecondBehind(actions, lineIndex) ? owners.Team1 : owners.Team2);
}

BattleActions::Fighter SeasonBattleActionsExtensions::GetGoalScorerOpponent(BattleActions& actions,
                                                                            std::int32_t lineIndex) {
  const BattleActions::LineOwners owners = actions.GetLineOwners(lineIndex);
  return FirstOf(IsSecondBehind(actions, lineIndex) ? owners.Team2 : owners.Team1);
}

}  // namespace Zemlo
