#pragma once

#include <cstdint>
#include <memory>

#include "game/model/guilds/Guilds.h"

namespace Zemlo {

// One row of a guild's member list.
struct GuildMemberSlotConfig {
  std::shared_ptr<Zemlo::Guild> Guild;
  std::shared_ptr<Zemlo::GuildMember> GuildMember;
  std::int32_t No = 0;    // the position in the list, from 1
  bool CheckCap = false;  // the avatar compares the level with the division's cap
};

}  // namespace Zemlo
