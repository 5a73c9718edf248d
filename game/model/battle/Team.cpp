/*
 * Builds battle teams from a guild id or a country code, then works out which side is the player's
 * and colours both sides to match.
 */
#include "game/model/battle/Team.h"

#include "game/model/Live.h"
#include "game/model/Root.h"
#include "game/model/battle/CountryTeams.h"
#include "game/model/guilds/Guilds.h"

namespace Zemlo {

Team Team::OfGuild(std::int64_t guildId, bool showCap) {
  auto banner = std::make_shared<GuildBannerGuildId>(guildId);
  banner->ShowCap = showCap;
  Team team{.Id = guildId, .Banner = std::move(banner)};
  // For a guild that is not in the live data, the id and banner are still set, so the team can be
  // matched and drawn.
  if (const auto guild = GetOrDefault(Live().Guilds, guildId)) {
    team.Name = guild->Name.Value();
    team.CountryCode = guild->Country.Value();
  }
  return team;
}

Team Team::OfCountry(const std::string& countryCode) {
  return {.Id = CountryTeams::IdOf(countryCode),
          .Name = CountryTeams::NameOf(countryCode),
          .CountryCode = countryCode,
          .Banner = std::make_shared<GuildBannerNational>(countryCode)};
}

BattleTeams::BattleTeams(Team left, Team right, std::int64_t myTeamId)
    : Left(std::move(left)), Right(std::move(right)) {
  // The zero test matters because a default Team also has Id 0 and would otherwise match a
  // myTeamId of 0.
  for (Team* team : {&Left, &Right}) team->IsMine = myTeamId != 0 && team->Id == myTeamId;
  Left.Color = Right.IsMine ? TeamColor::Red : TeamColor::Blue;
  Right.Color = Right.IsMine ? TeamColor::Blue : TeamColor::Red;
}

}  // namespace Zemlo
