/*
 * Reads league tables and guild ranks, finds a guild's place and cuts out the rows around it. The
 * cut turns the place back into an array index, so it depends on Place being the row's index plus
 * one.
 */
#include "game/model/league/LeagueRanking.h"

#include <algorithm>

namespace Zemlo {

TYPE(LeagueRankingPosition, Bridge) {
  // The Member order is the format: [guild,12,5,6] means 12 lines won, 5 battles won and 6 done.
  ByPosition();
  Member("guild_id", &LeagueRankingPosition::GuildId);
  Member("lines_won", &LeagueRankingPosition::LinesWon);
  Member("battles_won", &LeagueRankingPosition::BattlesWon);
  Member("battles_done", &LeagueRankingPosition::BattlesDone);
}
TYPE(LeagueStatsGuildRank, Bridge) {
  Member("cur_g_pos", &LeagueStatsGuildRank::MyGuildPos);
  Member("id", &LeagueStatsGuildRank::TopGuildId);
  Member("score", &LeagueStatsGuildRank::TopGuildScore);
}
TYPE(LeagueStatsGuildRanks, Bridge) {
  Member("global", &LeagueStatsGuildRanks::Global);
  Member("zone", &LeagueStatsGuildRanks::Local);
}

std::int32_t LeagueRanking::GetGuildPlace(std::int64_t guildId) const {
  const auto row = std::ranges::find_if(Value(), [&](const auto& one) { return one && one->GuildId == guildId; });
  return row == Value().end() ? 0 : (*row)->Place;
}

LeagueRanking::Rows LeagueRanking::GetAroundGuild(std::int64_t guildId, std::int32_t offset) const {
  const std::int32_t place = GetGuildPlace(guildId);
  if (place == 0) return {};
  const std::int64_t row = place - 1;
  const std::int64_t count = std::ssize(Value());
  // A negative offset is treated as 0.
  const std::int64_t reach = std::max(offset, 0);
  const std::int64_t size = 2 * reach + 1;
  std::int64_t first = row - reach;
  if (row < reach) {
    // Near the top the window keeps its full size: place 2 with offset 3 gives index 1 and size 7,
    // so rows 0 to 6 are taken.
    first = 0;
  } else if (row > count - size) {
    first = std::max<std::int64_t>(count - size, 0);
  }
  // A table shorter than the window is returned whole, since the end is limited to the row count.
  return {Value().begin() + first, Value().begin() + std::min(first + size, count)};
}

}  // namespace Zemlo
