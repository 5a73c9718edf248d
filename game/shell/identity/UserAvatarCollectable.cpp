/*
 * Gives the parts of an avatar their config and their access to cached player data. A changed
 * property arrives in OnPropertyChanged, which stores the config and calls the derived Setup; data
 * events and enabling call the same Setup with initialSetup false. The getters take the player
 * from the stored config, not from an argument, and read PlayersCache anew on each call.
 */
#include "game/shell/identity/UserAvatarCollectable.h"

#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayersCache.h"
#include "game/model/battle/Battle.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"

namespace Zemlo {

TYPE(UserAvatarCollectable, Collectable) {
  Handler("OnPropertyChanged", &UserAvatarCollectable::OnPropertyChanged);
}

namespace {

// Null before a Gameplay service exists or while it has no cache; the getters then return their
// unknown values.
const PlayersCache* FindPlayersCache() {
  const auto* game = FindService<Gameplay>();
  return game != nullptr ? game->PlayersCache.get() : nullptr;
}

}  // namespace

// Player events about someone else are skipped, unlike the other events, which redraw without a
// check.
void UserAvatarCollectable::OnEvent(Player& player) {
  if (player.GetId() == PlayerId()) Setup(_config, false);
}

void UserAvatarCollectable::OnPropertyChanged(Ref<UserAvatarConfigProperty> property) {
  if (!property) return;
  // Stored before Setup runs, since getters called from there resolve the player through _config.
  // An empty value is passed on too, so that the part can hide itself.
  _config = property->Value();
  Setup(_config, true);
}

void UserAvatarCollectable::OnEnable() {
  SubscribeAll(this);
  if (_config) Setup(_config, false);
}

std::string UserAvatarCollectable::GetName() const {
  const PlayersCache* players = FindPlayersCache();
  return players != nullptr ? players->GetPlayerName(PlayerId()) : std::string();
}

std::int32_t UserAvatarCollectable::GetLevel() const {
  const PlayersCache* players = FindPlayersCache();
  return players != nullptr ? players->GetPlayerLevel(PlayerId()) : 0;
}

std::int64_t UserAvatarCollectable::GetGuildId() const {
  const PlayersCache* players = FindPlayersCache();
  return players != nullptr ? players->GetPlayerGuildId(PlayerId()) : 0;
}

std::string UserAvatarCollectable::GetCountryCode() const {
  const PlayersCache* players = FindPlayersCache();
  return players != nullptr ? players->GetPlayerCountryCode(PlayerId()) : std::string();
}

bool UserAvatarCollectable::IsPassActive() const {
  const PlayersCache* players = FindPlayersCache();
  return players != nullptr && players->HasPlayerActivePass(PlayerId(), GameServices::GetCurrentTimestamp());
}

}  // namespace Zemlo
