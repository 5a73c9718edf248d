/*
 * Works out which teams fought in the battle that a gift rewards. A gift with both country codes
 * gives countries; otherwise its two guilds are ordered from the view of the player's guild.
 */
#include "game/model/battle/BattleGifts.h"

#include "game/model/Live.h"
#include "game/model/Root.h"
#include "game/model/battle/CountryTeams.h"
#include "game/model/player/Player.h"
#include "parts/core/gifts/Gifts.h"

namespace Zemlo {

std::shared_ptr<Gift> FindGift(std::int64_t id) {
  return GetOrDefault(Live().Gifts, id);
}

std::int64_t PlayersGuildIn(const Gift* gift) {
  // The guild in the gift may differ from the player's present one, so it takes precedence.
  if (gift != nullptr && gift->PlayerGuild.IsSent()) return gift->PlayerGuild.Value();
  return MyGuildId();
}

BattleTeams TeamsOf(const Gift* gift) {
  if (gift == nullptr) return {};
  if (!gift->Team1CountryCode.IsSent() || !gift->Team2CountryCode.IsSent()) {
    const std::int64_t mine = PlayersGuildIn(gift);
    return {Team::OfGuild(gift->GetGuild1(mine)), Team::OfGuild(gift->GetGuild2(mine)), mine};
  }
  const Root& root = Live();
  std::string mine = gift->PlayerCountryCode.Value();
  if (mine.empty() && root.Player) mine = root.Player->CountryCode.Value();
  return {Team::OfCountry(gift->Team1CountryCode.Value()), Team::OfCountry(gift->Team2CountryCode.Value()),
          CountryTeams::IdOf(mine)};
}

const Team& TeamOfGuild(const Gift& gift, const BattleTeams& teams, std::int64_t guildId) {
  const bool isFirstLeft = gift.GetGuild1Side(PlayersGuildIn(&gift)) == BattleGuildSide::Left;
  // If guild 1 is on the right, guild 2 compares false with false and gets the left team. The
  // result refers into `teams`, which must outlive it.
  return (guildId == gift.GuildId1) == isFirstLeft ? teams.Left : teams.Right;
}

}  // namespace Zemlo
