#pragma once

#include "server/game/Game.h"

namespace Server {

// The members of "setup" that switch the account service on. Clients need them before the login too.
Json AccountSwitches();

// Returns a token with which the player can be linked to an account. It replaces the player's previous one.
std::string NewJoiningToken(Game& game, Int player);

void UnlinkAccount(Game& game, Player& player);

Int PlayerOfAccount(const Game& game, Int account);  // 0 if the account is unknown or has no linked player

}  // namespace Server
