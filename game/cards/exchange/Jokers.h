#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "parts/core/gifts/Gift.h"

namespace Zemlo {

// The player's jokers that have not expired, the one that expires first in front. Each is a gift that the player can
// turn into a card of a running card event.
std::vector<std::shared_ptr<Parts::Gift>> GetValidJokers();

// Why no joker can be turned into a card now: a localized text with a level as its parameter.
struct JokerObstacle {
  std::string Tag;
  std::int64_t Level = 0;
};
std::optional<JokerObstacle> FindJokerObstacle();

}  // namespace Zemlo
