/*
 * Fills the profile panel with a hero's avatar, name, id and guild, and requests the data behind
 * them. Setup stores the hero id first, because everything after it reads the hero through HeroId.
 * SetupPlayer then shows what is already known and runs again whenever player or guild data
 * changes, so the requests need no callbacks of their own. HeroPreview adds requests for the
 * profile and the guild of somebody other than the player.
 */
#include "game/home/profile/HeroPanel.h"

#include "engine/ui/graphic/Label.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/guilds/GuildActions.h"
#include "game/flow/player/PlayerActions.h"
#include "game/flow/player/PlayersCache.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/Live.h"
#include "game/model/battle/Battle.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/GuildBanner.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/shell/utils/TextSetterExtensions.h"

namespace Zemlo {

TYPE(HeroPanel, GamePanel) {
  Field("_heroId", &HeroPanel::_heroId);
  Field("_avatar", &HeroPanel::_avatar);
  Field("_userName", &HeroPanel::_userName);
  Field("_userId", &HeroPanel::_userId).Optional();
  Field("_userIdSwitch", &HeroPanel::_userIdSwitch);
  Field("_guildBanner", &HeroPanel::_guildBanner);
  Field("_guildName", &HeroPanel::_guildName);
  Handler("TogglePlayerId", &HeroPanel::TogglePlayerId);
}
TYPE(HeroPreview, HeroPanel) {}

void HeroPanel::Setup(const PanelConfigPtr& config, int tabIndex) {
  GamePanel::Setup(config, tabIndex);
  // Calls the virtual overload, so HeroPreview's steps run from here too. A config of another type
  // becomes null in the cast.
  Setup(dynamic_cast<const Config*>(config.get()));
}

void HeroPanel::Setup(const Config* config) {
  // A null config gives hero 0, which the steps below accept.
  _heroId->SetValue(config != nullptr ? config->HeroId : 0);
  // Only a visit to the player's own profile is recorded. The test for 0 keeps an unset hero from
  // matching an unset player id.
  if (HeroId() != 0 && HeroId() == MyPlayerId()) {
    GameServices::LocalData()->HeroPanelSeenTs->Set(GameServices::GetCurrentTimestamp());
  }
  SetupPlayer();
  GameServices::Game()->PlayerActions->GetHeroHistory(HeroId());
}

void HeroPanel::RequestRefreshedData() {
  GameServices::Game()->PlayerActions->GetHeroHistory(HeroId());
}

void HeroPanel::OnEnable() {
  GamePanel::OnEnable();
  SubscribeAll(this);
}

void HeroPanel::OnDisable() {
  UnsubscribeAll(this);
  GamePanel::OnDisable();
}

// Can run at any time, even before any data has arrived: a missing guild gives banner id 0 and an
// empty guild name.
void HeroPanel::SetupPlayer() {
  const auto guild = FindHeroGuild();
  _avatar->Setup(UserAvatarConfig(HeroId(), /*showLevel=*/true, /*showOnline=*/false));
  _guildBanner->Setup(guild ? guild->Id : 0, /*showCap=*/true, /*joinEnabled=*/false);
  _guildName->SetText(guild ? guild->Name.Value() : "");
  _userName->SetText(FindHeroName(guild.get()));
  // The id text is optional in the template, unlike the other parts.
  SafeSetText(_userId, HeroId());
}

// Tries the guild id first and then searches the member lists, which also helps when the id is
// unknown or its guild is not loaded.
std::shared_ptr<Guild> HeroPanel::FindHeroGuild() const {
  const Root& root = Live();
  if (!root.Guilds) return nullptr;
  const auto info = FindPlayerInfo(HeroId());
  const bool isMe = HeroId() == MyPlayerId() && root.Player;
  const std::int64_t ownGuild = isMe ? root.Player->GuildId.Value() : 0;
  // The player's own guild id wins over the cached info. For another hero whose info says 7, guild
  // 7 is looked up; without info the lookup gets 0.
  const auto guild = FindGuild(ownGuild != 0 || !info ? ownGuild : info->GuildId.Value());
  return guild ? guild : root.Guilds->FindGuildByGuildMember(HeroId());
}

// Goes from the player's own name to the guild's member list, then to the cached info, and ends
// with an empty string. The guild may be null.
std::string HeroPanel::FindHeroName(const Guild* guild) const {
  if (HeroId() == MyPlayerId() && !MyPlayerName().empty()) return MyPlayerName();
  const auto member = guild != nullptr && guild->Members ? guild->Members->GetMember(HeroId()) : nullptr;
  if (member) return member->Name();
  const auto info = FindPlayerInfo(HeroId());
  return info ? info->Name() : "";
}

void HeroPreview::Setup(const Config* config) {
  HeroPanel::Setup(config);
  if (HeroId() != MyPlayerId()) RequestProfile();
  GameServices::Data()->LatestViewedPlayerProfile = nullptr;  // of the player viewed before
}

void HeroPreview::RequestRefreshedData() {
  HeroPanel::RequestRefreshedData();
  RequestProfile();
}

// Asks for the hero's profile, and for the guild's data if the hero is found in a guild other than
// the player's own.
void HeroPreview::RequestProfile() const {
  const Gameplay& game = *GameServices::Game();
  if (HeroId() != 0) game.PlayerActions->GetPlayerProfile(HeroId(), true, {});
  // The lists of other guilds' members are as old as the last visit to their pages.
  const Root& root = Live();
  const auto guild = root.Guilds ? root.Guilds->FindGuildByGuildMember(HeroId()) : nullptr;
  // The player's own guild is left out, so viewing a guild mate causes no extra request.
  if (guild && guild != FindMyGuild()) game.GuildActions->GetGuildInfo(guild->Id, {});
}

}  // namespace Zemlo
