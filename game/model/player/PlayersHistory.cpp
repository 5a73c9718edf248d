/*
 * Binds the season records to their wire format and groups a player's records by season. The
 * grouping is made on the first request, kept in the PlayerHistory object and returned again until
 * the data changes.
 */
#include "game/model/player/PlayersHistory.h"

#include <functional>
#include <map>

namespace Zemlo {

TYPE(PlayerHistoryData, Bridge) {
  // The values are matched by position, so the order of these lines is the format itself. In
  // [12,3,1,...] 12 goes to WonLines, 3 to WonBattles and 1 to SeasonPlace. Inserting or swapping
  // lines would shift values into the wrong members.
  ByPosition();
  Member("won_lines", &PlayerHistoryData::WonLines);
  Member("won_battles", &PlayerHistoryData::WonBattles);
  Member("season_place", &PlayerHistoryData::SeasonPlace);
  Member("bosses", &PlayerHistoryData::Bosses);
  Member("tanks", &PlayerHistoryData::Tanks);
  Member("season_pass_won", &PlayerHistoryData::SeasonPassWon);
  Member("gold_rush_won", &PlayerHistoryData::GoldRushWon);
  Member("chest_rush_won", &PlayerHistoryData::ChestRushWon);
  Member("global_tournament_won", &PlayerHistoryData::GlobalTournamentWon);
  Member("local_tournament_won", &PlayerHistoryData::LocalTournamentWon);
  Member("national_tournament_won", &PlayerHistoryData::NationalTournamentWon);
  Member("continental_tournament_won", &PlayerHistoryData::ContinentalTournamentWon);
  Member("champions_tournament_won", &PlayerHistoryData::ChampionsTournamentWon);
  Member("super_cup_tournament_won", &PlayerHistoryData::SuperCupTournamentWon);
  Member("rising_stars_tournament_won", &PlayerHistoryData::RisingStarsTournamentWon);
}
TYPE(PlayerHistoryStats, Bridge) {
  Member("g", &PlayerHistoryStats::GuildId);
  Member("s", &PlayerHistoryStats::Season);
  Member("d", &PlayerHistoryStats::Division);
  Member("v", &PlayerHistoryStats::Data);
}

const std::vector<PlayerHistory::Season>& PlayerHistory::GetHistoryBySeason() {
  // An empty grouping still counts as built, so a player without records is not grouped again on
  // each call.
  if (_bySeason) return *_bySeason;
  // The descending order puts the latest season first. Records of seasons 3, 5, 3 become two
  // groups: the one for 5, then the two for 3 in their original order.
  std::map<std::int32_t, Season, std::greater<>> seasons;
  for (const auto& stats : Value()) {
    if (stats) seasons[stats->Season.Value()].push_back(stats);
  }
  _bySeason.emplace();
  // Only the groups are kept, not their numbers. Each group has at least one record, so its season
  // can be read from the first.
  for (auto& [number, season] : seasons) _bySeason->push_back(std::move(season));
  return *_bySeason;
}

}  // namespace Zemlo
