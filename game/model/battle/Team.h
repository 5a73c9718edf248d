#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "game/model/guilds/GuildBanner.h"

namespace Zemlo {

// The states of a switch that colours something of a team.
enum class TeamColor { Blue, Red };

// A guild or a country that fights in a battle.
struct Team {
  // The name is empty while the guild is unknown. `showCap` is for the guild's preview.
  static Team OfGuild(std::int64_t guildId, bool showCap = true);
  static Team OfCountry(const std::string& countryCode);

  std::int64_t Id = 0;  // of the guild, or CountryTeams::IdOf the country
  std::string Name;
  std::string CountryCode;  // guilds have a country too
  std::shared_ptr<const GuildBannerConfig> Banner = std::make_shared<GuildBannerGuildId>(0);
  bool IsMine = false;  // the player fights for it
  TeamColor Color = TeamColor::Blue;
};

// The teams of a battle as they stand on screen. The player's team is blue and its rival red on either side. In a
// battle of others, blue is on the left.
struct BattleTeams {
  BattleTeams() : BattleTeams({}, {}, 0) {}
  BattleTeams(Team left, Team right, std::int64_t myTeamId);  // 0: the player does not fight

  const Team& Rival() const { return Right.IsMine ? Left : Right; }

  Team Left;
  Team Right;
};

}  // namespace Zemlo
