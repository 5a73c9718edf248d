#pragma once

#include <cstdint>

#include "game/model/Root.h"

namespace Zemlo {

// All live data, to be read only; empty while there is no game. Members that have not been received are null.
const Root& Live();
// The id of the logged-in player, or 0 if there is none.
std::int64_t MyPlayerId();
// The id of the player's guild, or 0 if there is none.
std::int64_t MyGuildId();

}  // namespace Zemlo
