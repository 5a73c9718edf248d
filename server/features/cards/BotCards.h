#pragma once

#include "server/game/Game.h"

namespace Server {

// Lets a bot of the guild send a card that a player has asked for.
void AnswerCardRequestLater(Game& game, Guild& guild, Int request);

}  // namespace Server
