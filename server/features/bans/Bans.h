#pragma once

#include "server/game/Game.h"

namespace Server {

// Bans a player, replacing any earlier ban. The ban is permanent unless `seconds` is positive.
void Ban(Game& game, Player& player, Int seconds);

}  // namespace Server
