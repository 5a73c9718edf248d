/*
 * A row for one player that redraws itself when player data, guilds or online states change. It
 * stores little more than the player id and the last activity; name, guild and friendship are
 * looked up again at each redraw. The source file binds the visible parts by name, and some of
 * them may be missing.
 */
#pragma once

#include <cstdint>

#include "engine/scene/Component.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/flow/RefreshedOn.h"
#include "game/shell/utils/AgeTimer.h"

namespace Engine {
class Label;
}

namespace Zemlo {

class Guilds;
class HeroIdProperty;
class LastOnlineTimeIndicator;
class OnlinePlayers;
class PlayersInfo;
class UserAvatar;

namespace Abstracts {
class GuildBanner;
}

// A player in a list of friends, with the template FriendSlot.
class FriendSlot : public ListeningTo<Component, PlayersInfo, Guilds, OnlinePlayers> {
 public:
  void Setup(std::int64_t playerId);

  // The handlers do not look at what has changed; each redraws the whole row.
  void OnEvent(PlayersInfo&) override { SetupPlayer(); }
  void OnEvent(Guilds&) override { SetupPlayer(); }
  void OnEvent(OnlinePlayers&) override { SetupPlayer(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct FriendSlotType;

  void SetupPlayer();
  void UpdateTime();
  void RemoveFriend();

  Ref<UserAvatar> _userAvatar;
  Ref<Abstracts::GuildBanner> _guildBanner;
  Ref<Label> _name;
  Ref<LastOnlineTimeIndicator> _time;
  Ref<HeroIdProperty> _heroId;
  BoolMultiSwitchProperty _isPlayerFriend;

  // Stays 0 until Setup, and SetupPlayer does nothing for 0.
  std::int64_t _playerId = 0;
  std::int64_t _timestamp = 0;  // of the player's last activity
  // Runs only between enabling and disabling.
  AgeTimer _age;
};

}  // namespace Zemlo
