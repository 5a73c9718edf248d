#pragma once

#include "server/features/events/Events.h"

namespace Server {

// The scores of the running treasure hunt. Its run has the id 0 if there is none for the player.
EventScores RunningTreasureHunt(Game& game, Player& me);

}  // namespace Server
