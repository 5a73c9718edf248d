/*
 * Binds the server's keys to the members of the live data, tells whether the player is kept out of
 * the game, and settles what a message only implies. OnUpdate looks at which members the latest
 * message touched and from that adjusts the ban end, the level-up flag of a move and the member
 * lists of other guilds. These steps depend on what arrived together, so they can't be worked out
 * later from the values alone.
 */
#include "game/model/Root.h"

#include "game/model/battle/Battle.h"
#include "game/model/battle/BattleActions.h"
#include "game/model/battle/BattleMove.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/guilds/GuildsHistory.h"
#include "game/model/league/LeaguePreview.h"
#include "game/model/league/Season.h"
#include "game/model/player/Levels.h"
#include "game/model/player/PlayerItems.h"
#include "game/model/player/PlayerMessages.h"
#include "game/model/player/PlayersHistory.h"
#include "game/model/player/PlayersInfo.h"
#include "game/model/session/Setup.h"
#include "game/model/shop/Offers.h"
#include "parts/core/gifts/Gifts.h"

namespace Zemlo {

// Members are merged and published in this order.
TYPE(Root, Connection::Model::Root) {
  // A key is the server's name for the value and may differ from the member's name: "onids" fills
  // OnlinePlayers and "move" fills BattleMove.
  Member("setup", &Root::Setup);
  Member("player", &Root::Player);
  Member("pinfo", &Root::PlayersInfo);
  Member("player_items", &Root::PlayerItems);
  Member("login", &Root::Login);
  Member("guilds", &Root::Guilds);
  Member("gifts", &Root::Gifts);
  Member("battle_log", &Root::BattleLog);
  Member("move", &Root::BattleMove);
  Member("assets_ts", &Root::AssetsTimestamp);
  Member("chat", &Root::Chat);
  Member("chat_writing", &Root::ChatWriting);
  Member("console", &Root::Console);
  Member("deep_link", &Root::DeepLinkReward);
  Member("deeplink_status", &Root::DeepLinkStatus);
  Member("available_from_level", &Root::DeepLinkAvailableLevel);
  Member("translated_chat", &Root::TranslatedChat);
  Member("forceinit", &Root::ForceInit);
  Member("checkname", &Root::CheckName);
  Member("giftselect", &Root::GiftSelect);
  Member("application_id", &Root::GuildApplicationStatus);
  Member("guild_applications", &Root::GuildApplicationList);
  Member("guild_history", &Root::GuildsHistory);
  Member("invitation_list", &Root::GuildInvitationList);
  Member("new_invitation", &Root::NewGuildInvitation);
  Member("invitation_status", &Root::GuildInvitationStatus);
  Member("guilds_left", &Root::GuildsLeft);
  Member("guild_search_ids", &Root::GuildSearchResult);
  Member("profile", &Root::LatestViewedPlayerProfile);
  Member("league_preview", &Root::LeaguePreview);
  Member("league_ranking", &Root::LeagueRanking);
  Member("ls_guild_ranks", &Root::LeagueStatsGuildRanks);
  Member("levelup_rewards", &Root::LevelUpRewards);
  Member("onids", &Root::OnlinePlayers);
  Member("offers", &Root::Offers);
  Member("player_history", &Root::PlayersHistory);
  Member("player_messages", &Root::PlayerMessages);
  Member("unread_messages", &Root::UnreadMessagesCount);
  Member("players_season_ranking", &Root::PlayersSeasonRanking);
  Member("season", &Root::Season);
  Member("version_latest", &Root::VersionLatest);
  Member("set_platform_id", &Root::SetPlatformId);
  Member("shop_promo", &Root::ShopPromotions);
  Member("appsflyer_ids", &Root::AppsflyerIds);
  Member("chat_pinned", &Root::ChatPinnedMessage);
  Member("guild_members_count_visibility", &Root::GuildMembersCountVisibility);
  Member("skip_tut", &Root::SkipTutorialButtonEnabled);
  Member("players_season_ranking_season_no", &Root::PlayersRankingSeasonNo);
  Member("banned", &Root::Banned);
  Member("ban_message", &Root::BanMessage);
  Member("ban_expts", &Root::BanExpirationTs);
  Member("showjoinpopup", &Root::GuildRecommendationStatus);
  Member("external_shop_offer", &Root::ExternalShopOffer);
  Member("priv_chat_blocked", &Root::PrivChatBlocked);
  Member("offer_rewards", &Root::OfferRewards);
  Member("crit_game", &Root::CritGame);
  Member("levels", &Root::Levels);
  Member("predefined_items", &Root::PredefinedItems);
}

Root::Root() = default;
Root::~Root() = default;

bool Root::IsBanned() const {
  // An end of 0 means a ban without end. Otherwise the ban is over as soon as the server clock
  // reaches the end: with an end of 1000 the player is banned at 999 and free at 1000.
  const auto end = static_cast<std::int64_t>(BanExpirationTs.Value());
  return Banned.Value() && (end == 0 || end > ServerTimestamp.GetCurrentTimestamp());
}

bool Root::IsGameClosed() const {
  return IsBanned() || MaintenanceOn.IsOn() || AccountMarkedForDeletion.Value() > 0 || !VersionRequired.Value().empty();
}

// A roll caused a level-up if the level-up rewards arrive in the same message.
void Root::OnUpdate() {
  // Compares addresses: In gives the place of the updated member inside this object, which must
  // equal the address passed in. Pass the address of the member itself, not of the object that it
  // points to.
  const auto wasUpdated = [&](const void* member) {
    return std::ranges::any_of(GetLastUpdated(), [&](const UpdatedData& updated) {
      return updated.Member->In(static_cast<const void*>(this)) == member;
    });
  };
  // Without this, the end of an earlier temporary ban would also end the new one: with an old end
  // of 1000 and a clock at 2000, IsBanned would return false.
  if (wasUpdated(&Banned) && !wasUpdated(&BanExpirationTs)) BanExpirationTs.Clear();  // a permanent ban has no end
  // Set to false as well as true, so a move without rewards loses the flag of the move before it.
  // A message without a move leaves the flag alone.
  if (BattleMove && wasUpdated(&BattleMove)) BattleMove->WasLevelUp = wasUpdated(&LevelUpRewards);
  if (PlayersInfo && wasUpdated(&PlayersInfo)) UpdateForeignMembers();
}

// The server keeps only the members of the player's own guild up to date. Those of other guilds are brought up to date
// with what it sends about players.
void Root::UpdateForeignMembers() {
  // Without a player the own guild is 0, so no guild with a real id is skipped below.
  const std::int64_t own = Player ? Player->GuildId.Value() : 0;
  if (!Guilds) return;
  for (const auto& [id, incoming] : PlayersInfo->GetLastUpdated()) {
    const auto info = PlayersInfo->GetPlayer(id);
    // A record without a guild id can't tell whether the player is still a member, so it changes
    // nothing.
    if (!info || !info->GuildId.IsSent()) continue;
    for (const auto& [guildId, guild] : Guilds->Value()) {
      const auto member = guild && guild->Members && guildId != own ? guild->Members->GetMember(id) : nullptr;
      if (!member) continue;
      // The player has left this guild. If the own guild is 5 and player 42 is now in guild 7, 42
      // is removed from guild 9, updated in guild 7 and left alone in guild 5. Nobody is added to
      // a new guild here.
      if (info->GuildId.Value() != guildId) {
        guild->Members->RemoveKey(id);
        continue;
      }
      // Values that were never sent are skipped, so that they don't replace known ones with
      // defaults.
      if (info->NameData.IsSent()) member->NameData.Update(info->NameData.Value());
      if (info->Level.IsSent()) member->Level.Update(info->Level.Value());
      if (info->AvatarTimestamp.IsSent()) member->AvatarTimestamp.Update(info->AvatarTimestamp.Value());
      if (info->CountryCode.IsSent()) member->CountryCode.Update(info->CountryCode.Value());
    }
  }
}

}  // namespace Zemlo
