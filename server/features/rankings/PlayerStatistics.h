#pragma once

#include "server/game/Game.h"

namespace Server {

// What a player has achieved. The figures of bots are invented from their level.
struct PlayerTotals {
  Int LinePoints = 0, CardPoints = 0;
};
PlayerTotals TotalsOf(const Game& game, const Player& player);

// The changes of the last 30 days, in the client's format.
Json RecentStatistics(const Game& game, const Player& player);

}  // namespace Server
