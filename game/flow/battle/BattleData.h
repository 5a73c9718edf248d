#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Namespaces.h"
#include "engine/math/Saturated.h"

namespace Zemlo {

class FighterLog;

// The changes that one message made to the watched battle and to the player. Team 1 is on the left.
struct BattleData {
  struct Fighter {
    std::int64_t Id = 0;
    std::int64_t BattleId = 0;
    std::int32_t LineIndex = 0;
    std::int64_t CurrentScore = 0;
    std::int64_t PreviousScore = 0;
    std::string Name;
    bool LineOwner = false;

    std::int64_t ScoreDiff() const { return SaturatedDifference(CurrentScore, PreviousScore); }

    // `delayedScore` is score already earned but not yet shown. Returns nullopt if `log` is null.
    static std::optional<Fighter> CreateFrom(std::int64_t battleId, std::int32_t lineIndex, const FighterLog* log,
                                             std::int64_t delayedScore);
  };
  using Fighters = std::vector<Fighter>;

  struct Line {
    std::int32_t LineIndex = -1;
    std::int64_t PrevScoreTeam1 = 0, PrevScoreTeam2 = 0;
    std::int64_t CurrentScoreTeam1 = 0, CurrentScoreTeam2 = 0;
    Fighters FightersTeam1, FightersTeam2;  // fighters changed by the message
    Fighters FullTeam1, FullTeam2;          // all fighters: owners first, then by score
  };

  std::vector<std::int32_t> UpdateNumbers;
  std::int32_t RequestId = 0;  // id of the last roll request
  bool IsMyPlayerData = false;
  std::optional<std::int64_t> BattleId;  // nullopt if only the player changed
  std::int32_t LineIndex = 0;            // the first line in the message
  std::vector<Line> Lines;
  std::int64_t CritAttackerId = 0, CritOpponentId = 0;
  std::optional<std::int64_t> PlayerId;
  std::int64_t PlayerCurrentXp = 0, PlayerPreviousXp = 0;
  std::int64_t PlayerCurrentEnergy = 0, PlayerPreviousEnergy = 0;

  void AddUpdate(std::int32_t number);
  void AddUpdate(const std::vector<std::int32_t>& numbers);

  struct Score {
    std::int64_t Team1 = 0;
    std::int64_t Team2 = 0;
  };
  struct FullTeams {
    Fighters Team1;
    Fighters Team2;
  };
  // Return nullopt if the message does not include the line.
  std::optional<Score> TryGetLineScore(std::int32_t lineIndex) const;
  std::optional<Score> TryGetLineScoreChange(std::int32_t lineIndex) const;
  std::optional<std::int64_t> TryGetLinePlayerScoreChange(std::int32_t lineIndex, std::int64_t playerId) const;
  std::optional<FullTeams> TryGetFullTeams(std::int32_t lineIndex) const;

  std::string ToString() const;

 private:
  const Line* Find(std::int32_t lineIndex) const;
};

}  // namespace Zemlo
