#pragma once

#include <string>

#include "server/game/World.h"

// The longest names and largest numbers that a world can hold, to find the screens that have no room for them.

namespace Walks {

// Leaves the player's own things as they are, or most walks could not be played.
void EnlargeNumbers(Server::World& world);

// Names that the walk has chosen, as all new ones are after the first call, keep their beginning.
void LengthenNames(Server::World& world, bool areChosen);

std::string LongestName(Server::Int player);

}  // namespace Walks
