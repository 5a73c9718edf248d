/*
 * Maps the serialized keys of a guild's history to its fields: trophies, top players, divisions
 * and the legendary battle. There is no logic beyond these tables; nested objects are described by
 * their own tables. A renamed key here no longer matches the data, whereas a field can be renamed
 * freely.
 */
#include "game/model/guilds/GuildsHistory.h"

namespace Zemlo {

ENUM(GuildHistoryTrophyType, Season, Zone, Global).UnknownIsZero();

// The table is named explicitly because the default name, GuildHistoryTrophyType, would clash with
// the enum.
TYPE_AS(TrophyTable, GuildHistoryTrophy, Bridge) {
  Member("sid", &GuildHistoryTrophy::StaticId);
  Member("s", &GuildHistoryTrophy::SeasonNo);
  Member("d", &GuildHistoryTrophy::DivisionNo);
  Member("p", &GuildHistoryTrophy::Place);
  Member("t", &GuildHistoryTrophy::Type);
}
TYPE(GuildHistoryTopPlayer, Bridge) {
  Member("pl", &GuildHistoryTopPlayer::Id);
  Member("killed", &GuildHistoryTopPlayer::Killed);
  Member("mvps", &GuildHistoryTopPlayer::Mvps);
  Member("seasons", &GuildHistoryTopPlayer::Seasons);
}
TYPE(GuildDivision, Bridge) {
  Member("s", &GuildDivision::SeasonNo);
  Member("d", &GuildDivision::DivisionNo);
}
TYPE(GuildLegendaryParticipant, Bridge) {
  Member("id", &GuildLegendaryParticipant::Id);
  Member("points", &GuildLegendaryParticipant::Points);
  Member("score", &GuildLegendaryParticipant::Score);
  Member("shields", &GuildLegendaryParticipant::Shields);
  Member("online", &GuildLegendaryParticipant::Online);
}
TYPE(LegendaryBattle, Bridge) {
  Member("date", &LegendaryBattle::Date);
  Member("g1", &LegendaryBattle::Guild1);
  Member("g2", &LegendaryBattle::Guild2);
}
TYPE(GuildHistory, Bridge) {
  Member("trophies", &GuildHistory::Trophies);
  Member("top3", &GuildHistory::TopPlayers);
  Member("divs", &GuildHistory::Divisions);
  // The name after the scope is the field, not the class LegendaryBattle, which has a table of its
  // own above.
  Member("legendary_battle", &GuildHistory::LegendaryBattle);
}

}  // namespace Zemlo
