#pragma once

#include <cstdint>
#include <memory>

namespace Zemlo {

class Guild;

// In the live data. They return null if the guild is not known.
std::shared_ptr<Guild> FindGuild(std::int64_t guildId);
std::shared_ptr<Guild> FindMyGuild();

}  // namespace Zemlo
