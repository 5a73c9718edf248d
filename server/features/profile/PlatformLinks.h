#pragma once

#include <string>

#include "server/game/Game.h"

namespace Server {

// Facebook accounts are stored by digest, because the id is enough to log in.
std::string FacebookDigest(const std::string& id);
Int PlayerOfFacebook(const Game& game, const std::string& digest);  // 0 if no player has linked the account

}  // namespace Server
