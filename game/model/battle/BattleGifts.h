#pragma once

#include <cstdint>
#include <memory>

#include "game/model/battle/Team.h"
#include "parts/core/gifts/Gift.h"

// Gifts that reward a finished battle.

namespace Zemlo {

std::shared_ptr<Gift> FindGift(std::int64_t id);  // null if it is unknown

// Returns the guild for which the player fought in the battle of a gift, which may be null.
std::int64_t PlayersGuildIn(const Gift* gift);

// Returns the teams of the battle, without names if the gift is null.
BattleTeams TeamsOf(const Gift* gift);
// Returns the team of a champion or tank by the guild that the gift names. A country's team is known by a guild too.
const Team& TeamOfGuild(const Gift& gift, const BattleTeams& teams, std::int64_t guildId);

}  // namespace Zemlo
