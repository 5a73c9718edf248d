#pragma once

#include "server/features/events/Events.h"

namespace Server {

// The scores of the running dice hunt. Its run has the id 0 if there is none.
EventScores RunningDiceHunt(Game& game);

}  // namespace Server
