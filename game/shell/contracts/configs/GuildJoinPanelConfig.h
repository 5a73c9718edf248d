/*
 * Carries the guild to join and, if there is one, the invitation. Without an invitation the id is
 * nullopt, not 0.
 */
#pragma once

#include <cstdint>
#include <optional>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct GuildJoinPanelConfig : PanelConfig {
  explicit GuildJoinPanelConfig(std::int64_t guildId, std::optional<std::int64_t> invitationId = {})
      : GuildId(guildId), InvitationId(invitationId) {}

  std::int64_t GuildId;
  std::optional<std::int64_t> InvitationId;  // when the player was invited
};

}  // namespace Zemlo
