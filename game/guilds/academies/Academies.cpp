#include "game/guilds/academies/Academies.h"

#include "game/flow/GameServices.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"

namespace Zemlo {

TYPE(Academy, void) {
  Member("g", &Academy::GuildId);
  Member("is", &Academy::StatusData);
}

namespace GuildExtensions {

namespace {

Academy GetSeniorGuild(const Guild* guild) {
  return guild != nullptr ? guild->GetExtensionData<Academy>("acof") : Academy{};
}

}  // namespace

Academies GetAcademies(const Guild* guild, bool includeRequests) {
  if (guild == nullptr) return {};
  Academies academies = guild->GetExtensionData<Academies>("acs");
  if (!includeRequests) std::erase_if(academies, [](const Academy& academy) { return !academy.IsConfirmed(); });
  return academies;
}

std::shared_ptr<Guild> GetPrimeGuild(const Guild* guild) {
  const Academy senior = GetSeniorGuild(guild);
  return senior.IsConfirmed() ? FindGuild(senior.GuildId) : nullptr;
}

bool HasAcademyInvite(const Guild* guild) {
  const Academy senior = GetSeniorGuild(guild);
  return senior.GuildId != 0 && !senior.IsConfirmed();
}

std::shared_ptr<Guild> GetAcademyInvite(const Guild* guild) {
  const Root& root = Live();
  if (!HasAcademyInvite(guild) || guild != FindMyGuild().get()) return nullptr;
  if (root.Player && !root.Player->AmIGuildMaster(root.Guilds.get())) return nullptr;
  return FindGuild(GetSeniorGuild(guild).GuildId);
}

}  // namespace GuildExtensions

}  // namespace Zemlo
