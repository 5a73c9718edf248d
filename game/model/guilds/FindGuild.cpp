/*
 * Looks up guilds by id in the live data, taking the player's own id from MyGuildId().
 */
#include "game/model/guilds/FindGuild.h"

#include "game/model/Live.h"
#include "game/model/guilds/Guilds.h"

namespace Zemlo {

std::shared_ptr<Guild> FindGuild(std::int64_t guildId) {
  return GetOrDefault(Live().Guilds, guildId);
}

std::shared_ptr<Guild> FindMyGuild() {
  return FindGuild(MyGuildId());
}

}  // namespace Zemlo
