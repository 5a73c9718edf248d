#pragma once

#include "game/model/battle/BattleActionsBase.h"

namespace Zemlo {

// Queries on a boss battle. All players are one team, which stands on the left, and there is a single line.
class BossEventActions : public BattleActionsBase {
 public:
  static constexpr std::int64_t BOSS_TEAM_ID = -1;
  static constexpr std::int64_t SKIRMISH_SECONDS = 1800;  // before the end

  using BattleActionsBase::BattleActionsBase;

  std::int64_t GetStartTimestamp() override { return Battle.LiveTimestamp.Value(); }
  std::int64_t GetStartSkirmishTimestamp() override { return GetEndTimestamp() - SKIRMISH_SECONDS; }
  std::int64_t GetEndTimestamp() override { return Battle.EndTimestamp.Value(); }
  Span GetLineTimestamps(std::int32_t /*lineIndex*/) override { return {GetStartTimestamp(), GetEndTimestamp()}; }
  bool IsLineFinished(std::int32_t /*lineIndex*/, std::int64_t now) override { return now >= GetEndTimestamp(); }
  bool IsSkirmishModeActive(std::int32_t /*lineIndex*/, std::int64_t now) override { return IsSkirmishModeActive(now); }
  bool IsSkirmishModeActive(std::int64_t now) override;

  bool IsMyBattle() override { return true; }
  std::int64_t GetTeam1Id(bool /*checkSides*/) override { return GetPlayerTeamId(); }
  std::int64_t GetTeam2Id(bool /*checkSides*/) override { return BOSS_TEAM_ID; }
  BattleGuildSide GetTeam1Side() override { return BattleGuildSide::Left; }
  BattleGuildSide GetTeam2Side() override { return BattleGuildSide::Left; }
  bool ShouldSwapSide() override { return false; }

  using BattleActionsBase::GetTeams;
  Teams GetTeams(std::int32_t lineIndex, bool clearCache = false) override;
  Score GetLineScore(std::int32_t lineIndex) override;

  // The ranking. The given player is ranked without the points that the screen has not shown yet.
  FighterList GetLineFighters(std::int64_t playerId, std::int64_t delayedScore);
};

}  // namespace Zemlo
