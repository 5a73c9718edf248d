#pragma once

#include <cstdint>
#include <string>

namespace Zemlo {

// Checks whether the player may join a guild, or apply to it. Shows an alert that explains a refusal, and returns its
// reason; an empty text if there is none. `maxGuildSize` is ignored if it is less than 1.
std::string CheckGuildRequirements(std::int64_t guildId, std::int32_t maxGuildSize, bool apply);

// Whether the player may join a guild now: without a guild and in the guild search at any time, otherwise only in a
// transfer window.
bool CanChangeGuildNow(bool isSearching);

// Like CheckGuildRequirements, but refuses first if the player can't change guild now.
std::string CheckGuildChange(bool isSearching, std::int64_t guildId, std::int32_t maxGuildSize, bool apply);

}  // namespace Zemlo
