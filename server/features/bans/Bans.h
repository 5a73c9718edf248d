#pragma once

#include "server/game/Game.h"

namespace Server {

// Shuts a player out, for good when `seconds` is not above 0. It replaces an earlier ban.
void Ban(Game& game, Player& player, Int seconds);

}  // namespace Server
