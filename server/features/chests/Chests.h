#pragma once

#include "server/game/Game.h"

namespace Server {

const Json& ChestOf(const Game& game, Int id);             // its static data; throws Refusal if unknown
void OpenChest(Call& call, const Json& chest, Int times);  // does not charge the player

// Picks an index into `qualities`, so that each quality has the probability given in `percents`.
std::size_t PickByQuality(Random& random, const Json& qualities, const Json& percents);

}  // namespace Server
