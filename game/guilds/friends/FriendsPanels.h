/*
 * Names the two friends panels and carries the tab with which the invitations panel is to open.
 */
#pragma once

#include "framework/ui/panels/PanelSettings.h"
#include "game/guilds/friends/Friends.h"

namespace Zemlo {

enum class FriendsPanelType { Friends, FriendInvitations };

struct FriendInvitationsPanelConfig : PanelConfig {
  explicit FriendInvitationsPanelConfig(PlayerFriendInvitationStatus tab) : Tab(tab) {}

  PlayerFriendInvitationStatus Tab;
};

}  // namespace Zemlo
