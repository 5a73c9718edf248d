#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace Zemlo {

class SeasonChest;

// When the chest can be bought with duplicates again, in Unix seconds. 0 if it never was.
std::int64_t DuplicatesExchangeCooldownEnd(std::int64_t chestId);

// The chests that the shop and the card events offer now. Empty without the shop's services.
std::vector<std::shared_ptr<SeasonChest>> OfferedChests(bool ignoreLevel);

}  // namespace Zemlo
