/*
 * Fills one row about a player and keeps it current. Setup, enabling and changes of the data all
 * lead to SetupPlayer, which rebuilds the row from the stored player id and can be repeated at
 * will. It ends in UpdateTime, which shows the last activity and schedules its own next run until
 * the slot is disabled.
 */
#include "game/guilds/friends/FriendSlot.h"

#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "game/flow/GameServices.h"
#include "game/flow/player/PlayersCache.h"
#include "game/guilds/friends/Friends.h"
#include "game/guilds/friends/FriendsLogic.h"
#include "game/model/Root.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/identity/OnlineMarkers.h"
#include "game/shell/identity/UserAvatar.h"

namespace Zemlo {

TYPE(FriendSlot, Component) {
  Field("_userAvatar", &FriendSlot::_userAvatar);
  Field("_guildBanner", &FriendSlot::_guildBanner).Optional();
  Field("_name", &FriendSlot::_name);
  Field("_time", &FriendSlot::_time).Optional();
  Field("_heroId", &FriendSlot::_heroId).Optional();
  Field("_isPlayerFriend", &FriendSlot::_isPlayerFriend);
  Handler("RemoveFriend", &FriendSlot::RemoveFriend);
}

void FriendSlot::Setup(std::int64_t playerId) {
  _playerId = playerId;
  if (_heroId) _heroId->SetValue(playerId);
  SetupPlayer();
}

void FriendSlot::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  // Catches up with changes made while the slot was disabled, and restarts the timer that
  // OnDisable stopped.
  SetupPlayer();
}

void FriendSlot::OnDisable() {
  ListeningWhileEnabled::OnDisable();
  _age.Stop();
}

// The data of the player's own guild is the most recent.
void FriendSlot::SetupPlayer() {
  // The slot can be enabled before Setup has given it a player.
  if (_playerId == 0) return;
  std::string name;
  std::int64_t guildId = 0;
  // A reused slot must not keep the former player's time. A player found in neither source gets an
  // empty name, guild 0 and no time.
  _timestamp = 0;
  // The guild is passed apart because the sources differ: a member takes the id of the guild that
  // holds it, other players carry their own.
  const auto take = [&](const OtherPlayer& player, std::int64_t guild) {
    name = player.Name();
    guildId = guild;
    _timestamp = player.LastTimestamp();
  };
  const auto guild = FindMyGuild();
  if (const auto member = guild ? GetOrDefault(guild->Members, _playerId) : nullptr) {
    take(*member, guild->Id);
  } else if (const auto info = FindPlayerInfo(_playerId)) {
    take(*info, info->GuildId.Value());
  }
  _name->SetText(name);
  _userAvatar->Setup(UserAvatarConfig(_playerId, /*showLevel=*/true, /*showOnline=*/false));
  if (_guildBanner) _guildBanner->Setup(guildId, /*showCap=*/true, /*joinEnabled=*/false);
  const auto friends = FriendsDataProvider::Friends();
  _isPlayerFriend = friends && friends->IsMyFriend(_playerId);
  UpdateTime();
}

void FriendSlot::UpdateTime() {
  // Drops the earlier schedule first, so that a repeated setup leaves one timer at most.
  _age.Stop();
  if (_timestamp <= 0) return;
  // Setup may also reach a slot that is not running, where no OnDisable would follow to stop the
  // timer.
  if (IsRunning()) _age.Schedule(_timestamp, [this] { UpdateTime(); });
  if (_time) _time->Setup(_timestamp);
}

void FriendSlot::RemoveFriend() {
  FindService<FriendsLogic>()->RemoveFriend(_playerId);
}

}  // namespace Zemlo
