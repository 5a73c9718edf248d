#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "game/model/guilds/Guilds.h"

namespace Zemlo {

// The tie between a guild and one of its academies, seen from either of them.
struct Academy {
  std::int64_t GuildId = 0;  // the other guild
  std::int32_t StatusData = 0;

  bool IsConfirmed() const { return StatusData != 0; }
  bool operator==(const Academy&) const = default;
};
using Academies = std::vector<Academy>;

// A guild's ties. The guild may be null.
namespace GuildExtensions {

// Its academies and, with `includeRequests`, those that it has invited.
Academies GetAcademies(const Guild* guild, bool includeRequests);
// Returns null unless the guild is an academy.
std::shared_ptr<Guild> GetPrimeGuild(const Guild* guild);
// The guild that has invited this one. Only the master of the invited guild sees the invitation.
std::shared_ptr<Guild> GetAcademyInvite(const Guild* guild);
bool HasAcademyInvite(const Guild* guild);

}  // namespace GuildExtensions

}  // namespace Zemlo
