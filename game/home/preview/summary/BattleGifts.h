#pragma once

#include <cstdint>
#include <memory>

#include "parts/core/gifts/Gift.h"

namespace Zemlo {

std::shared_ptr<Gift> FindGift(std::int64_t id);  // null if it is unknown

// The guild for which the player fought in the battle of a gift, which may be null.
std::int64_t PlayersGuildIn(const Gift* gift);

}  // namespace Zemlo
