#pragma once

#include "server/game/Game.h"

namespace Server {

const Json& ChestOf(const Game& game, Int id);             // its configuration; refuses the request when there is none
void OpenChest(Call& call, const Json& chest, Int times);  // it is paid for

// One of the places, so that each quality comes up as often as its percentage says.
std::size_t PickByQuality(Random& random, const Json& qualities, const Json& percents);

}  // namespace Server
