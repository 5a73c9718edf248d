#pragma once

#include "server/game/Game.h"

namespace Server {

bool IsInCardEvent(const Game& game, Int card);  // one that is running

}  // namespace Server
