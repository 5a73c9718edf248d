#pragma once

#include <cstdint>

namespace Zemlo {

// When the chest can be bought with duplicates again, in Unix seconds. 0 if it never was.
std::int64_t DuplicatesExchangeCooldownEnd(std::int64_t chestId);

}  // namespace Zemlo
