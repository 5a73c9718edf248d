#pragma once

#include <memory>
#include <vector>

#include "parts/core/gifts/Gift.h"

namespace Zemlo {

// The player's jokers that have not expired, the one that expires first in front. Each is a gift that the player can
// turn into a card of a running card event.
std::vector<std::shared_ptr<Parts::Gift>> GetValidJokers();

}  // namespace Zemlo
