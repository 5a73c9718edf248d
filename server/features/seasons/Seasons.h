#pragma once

#include "server/game/Game.h"

namespace Server {

inline constexpr Int DivisionCount = 3, GuildsInDivision = 16, SeasonDays = 30, PromotedCount = 2;

void BeginSeason(Game& game, Int number, Int start);
void PlaySeason(Game& game);  // advances battles, days and seasons to the current time

Json SeasonView(const Game& game);

struct Standing {
  Int Guild = 0, Lines = 0, Battles = 0, Done = 0;
};
std::vector<Standing> LeagueTable(const Game& game, Int division);  // best first

}  // namespace Server
