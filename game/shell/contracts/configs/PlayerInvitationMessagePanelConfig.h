/*
 * Carries a player id and the action for the invitation. The action receives only the message, so
 * it must already know whom to invite.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

struct PlayerInvitationMessagePanelConfig : PanelConfig {
  using Action = std::function<void(const std::string& message)>;

  PlayerInvitationMessagePanelConfig(std::int64_t playerId, Action inviteAction)
      : PlayerId(playerId), InviteAction(std::move(inviteAction)) {}

  std::int64_t PlayerId;
  Action InviteAction;
};

}  // namespace Zemlo
