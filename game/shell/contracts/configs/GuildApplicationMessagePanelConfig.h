/*
 * Carries a guild id and the action for an application to it. The action receives the id with the
 * message, so it need not capture the guild.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct GuildApplicationMessagePanelConfig : PanelConfig {
  using Action = std::function<void(std::int64_t guildId, const std::string& message)>;

  GuildApplicationMessagePanelConfig(std::int64_t guildId, Action applyAction)
      : GuildId(guildId), ApplyAction(std::move(applyAction)) {}

  std::int64_t GuildId;
  Action ApplyAction;
};

}  // namespace Zemlo
