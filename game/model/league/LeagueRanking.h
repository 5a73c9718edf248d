#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/data/Array.h"

namespace Zemlo {

// A row of the league table, e.g. [guild,12,5,6].
class LeagueRankingPosition : public Bridge {
 public:
  std::int32_t Place = 0;  // 1-based
  std::int64_t GuildId = 0;
  std::int64_t LinesWon = 0;
  std::int64_t BattlesWon = 0;
  std::int64_t BattlesDone = 0;

  void SetIndex(std::int32_t index) { Place = index + 1; }
};

class LeagueRanking : public Array<LeagueRankingPosition> {
 public:
  using Rows = std::vector<std::shared_ptr<LeagueRankingPosition>>;

  const Rows& Positions() const { return Value(); }
  std::int32_t GetGuildPlace(std::int64_t guildId) const;  // 0 if the guild is not in this league
  // Returns the guild's row and `offset` rows on each side. Near either end of the table the window is shifted to fit.
  Rows GetAroundGuild(std::int64_t guildId, std::int32_t offset) const;
};

class LeagueStatsGuildRank : public Bridge {
 public:
  std::int32_t MyGuildPos = 0;
  std::int64_t TopGuildId = 0;
  std::int64_t TopGuildScore = 0;
};

// The global and local rank of the player's guild.
class LeagueStatsGuildRanks : public Bridge {
 public:
  std::shared_ptr<LeagueStatsGuildRank> Global;
  std::shared_ptr<LeagueStatsGuildRank> Local;
};

// Player ids in season ranking order, best first.
class PlayersSeasonRanking : public Array<std::int64_t> {};

}  // namespace Zemlo
