/*
 * Works out whether the player may join or apply to a guild, and answers with a reason that is
 * empty if nothing stands in the way. CheckGuildChange tests the timing first and goes on to the
 * guild's own requirements only if that passes. The checks run in order and stop at the first
 * refusal.
 */
#include "game/shell/guilds/GuildRequirements.h"

#include "game/model/Live.h"
#include "game/shell/guilds/GuildWidgets.h"
#include "game/shell/overlays/Refusal.h"

namespace Zemlo {

std::string CheckGuildRequirements(std::int64_t guildId, std::int32_t maxGuildSize, bool apply) {
  // The first three refusals return a reason without showing an alert.
  if (guildId == 0) return "guildId is 0";
  const Root& root = Live();
  const auto& player = root.Player;
  if (player && player->GuildId.Value() == guildId) return "player already in this guild";
  const auto guild = FindGuild(guildId);
  if (!guild) return "guild is null";

  // Skipped while the level has not been sent.
  if (player && player->Level.IsSent() && player->Level.Value() < guild->ReqLevel.Value()) {
    ShowRefusal("I_LEVEL_REQ_NOT_MET", guild->ReqLevel.Value());
    return "I_LEVEL_REQ_NOT_MET";
  }
  // An application has to meet only the level; the checks below matter for joining at once.
  if (apply) return "";
  const auto refuse = [](const char* reason) {
    ShowRefusal(reason);
    return reason;
  };
  if (maxGuildSize > 0 && guild->MembersCount() >= maxGuildSize) return refuse("SERVER-GUILD-FULL");
  const auto mine = FindMyGuild();
  // A master who is the guild's only member may move.
  if (mine && mine->MembersCount() > 1 && player->AmIGuildMaster(root.Guilds.get())) {
    return refuse("SERVER-CANNOT-REMOVE-GUILD-MASTER");
  }
  return "";
}

bool CanChangeGuildNow(bool isSearching) {
  const Root& root = Live();
  // Without player data the player counts as having a guild.
  const bool hasGuild = !root.Player || root.Player->GuildId.Value() != 0;
  return !hasGuild || isSearching || IsTransferWindowOpen();
}

std::string CheckGuildChange(bool isSearching, std::int64_t guildId, std::int32_t maxGuildSize, bool apply) {
  if (CanChangeGuildNow(isSearching)) return CheckGuildRequirements(guildId, maxGuildSize, apply);
  constexpr const char* reason = "I_THERE_IS_NO_ACTIVE_TRANSFER_WINDOW";
  ShowRefusal(reason);
  return reason;
}

}  // namespace Zemlo
