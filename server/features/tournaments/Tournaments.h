#pragma once

#include "server/game/Game.h"

namespace Server {

// Adds the tournaments in which the player has reached one of the first four places.
void AddTournamentHistory(const Player& player, Json& answer);

}  // namespace Server
