#pragma once

#include "server/game/Game.h"

namespace Server {

bool CanReceive(const Game& game, const Player& player, Int card);  // whether the card's campaign set is open
bool IsInCardEvent(const Game& game, Int card);                     // one that is running
// The cards that a pack can hold: those of the sets that are open to the player, or only those of the card event.
std::vector<Int> CardsInPack(const Game& game, const Player& player, bool isOfEvent);

}  // namespace Server
