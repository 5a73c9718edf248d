#pragma once

#include <cstdint>
#include <string>

namespace Zemlo {

// Checks whether the player may join a guild, or apply to it. Shows an alert that explains a refusal, and returns its
// reason; an empty text if there is none. `maxGuildSize` is ignored if it is less than 1.
std::string CheckGuildRequirements(std::int64_t guildId, std::int32_t maxGuildSize, bool apply);

}  // namespace Zemlo
