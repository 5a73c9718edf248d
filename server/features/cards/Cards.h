#pragma once

#include "server/game/Game.h"

namespace Server {

// Whether the player has the level for the card and its set. Cards of events are open to all.
bool CanReceive(const Game& game, const Player& player, Int card);
bool IsInCardEvent(const Game& game, Int card);  // one that is running
// The cards that a pack can hold at the player's level, or only those of the card event.
std::vector<Int> CardsInPack(const Game& game, const Player& player, bool isOfEvent);

}  // namespace Server
