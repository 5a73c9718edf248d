#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/data/Array.h"

namespace Zemlo {

// A row of the league's table: [guild,12,5,6].
class LeagueRankingPosition : public Bridge {
 public:
  std::int32_t Place = 0;  // 1 for the first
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
  std::int32_t GetGuildPlace(std::int64_t guildId) const;  // 0: not in this league
  // So many rows on either side of the guild's; one of the first or last rows gets as many from that end.
  Rows GetAroundGuild(std::int64_t guildId, std::int32_t offset) const;
};

class LeagueStatsGuildRank : public Bridge {
 public:
  std::int32_t MyGuildPos = 0;
  std::int64_t TopGuildId = 0;
  std::int64_t TopGuildScore = 0;
};

// Where the player's guild stands in the world, and where he lives.
class LeagueStatsGuildRanks : public Bridge {
 public:
  std::shared_ptr<LeagueStatsGuildRank> Global;
  std::shared_ptr<LeagueStatsGuildRank> Local;
};

// The players of the season, the best first.
class PlayersSeasonRanking : public Array<std::int64_t> {};

}  // namespace Zemlo
