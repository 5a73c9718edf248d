#pragma once

#include "server/game/Game.h"

namespace Server {

// Returns a token with which the player can be linked to an account. It replaces the player's previous one.
std::string NewJoiningToken(Game& game, Int player);

Int PlayerOfAccount(const Game& game, Int account);  // 0 if the account is unknown or has no linked player

}  // namespace Server
