#pragma once

#include "server/game/Game.h"

namespace Server {

Int PlayerOfAccount(const Game& game, Int account);  // 0 if the account is unknown or has no linked player

}  // namespace Server
