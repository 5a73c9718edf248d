#pragma once

#include <map>

#include "server/game/Game.h"

namespace Server {

inline constexpr Int DivisionCount = 3, GuildsInDivision = 16, SeasonDays = 30, PromotedCount = 2;

void BeginSeason(Game& game, Int number, Int start);
void PlaySeason(Game& game);  // advances battles, days and seasons to the current time

void MoveSeasonEnd(Game& game, Int end);  // with everything that belongs to the season

Json SeasonView(const Game& game);

struct Standing {
  Int Guild = 0, Lines = 0, Battles = 0, Done = 0;
};
std::vector<Standing> LeagueTable(const Game& game, Int division);  // best first
std::vector<Int> SeasonRanking(const Game& game);                   // ids of the players with season points, best first

// Counts a battle of the season in which the player has rolled for a guild. The player shares the guild's result.
void CountBattleFor(Player& player, Int guild);

// Sends the results of the season as gifts and resets the season passes.
void SendSeasonResults(Game& game);
// Returns the rewards that the season pass would still have brought in the season of the order, once. Those of the last
// season if the order is from the running one. Empty if there are none.
Json TakeMissedPassRewards(Player& player, Int orderedAt);
// One row per season in the client's format, the running one last. The seasons before the world began are invented.
Json SeasonsOf(Game& game, const Player& player);
inline constexpr std::size_t ChampionColumn = 3;  // of a row's values: how often the player was a battle's best

void AddLeague(Game& game, const Guild& guild, Json& answer);  // the schedule and the table of the guild's division

struct SeasonPlace {
  Int Division = 0, Place = 0;
  Int ZonePlace = 0, GlobalPlace = 0;  // in the invented cups of an invented season; 0: none
};
std::map<Int, SeasonPlace> PastPlacesOf(const Game& game, const Guild& guild);  // by season

}  // namespace Server
