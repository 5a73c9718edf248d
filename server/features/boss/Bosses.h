#pragma once

#include "server/game/Game.h"

namespace Server {

// Ranks the players of the running boss event, or their guilds, by damage. Returns [[score, id], ...].
Json BossLadder(Game& game, bool ofGuilds);

// Returns an empty list for any other battle.
std::vector<Int> PlayersAgainstBoss(Game& game, Int battle);

}  // namespace Server
