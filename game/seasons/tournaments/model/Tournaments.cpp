/*
 * Holds the live state of tournaments and answers which one is running, which trophy a player has
 * earned and how guilds rank in the group phase. Live data arrives under the root keys registered
 * below, and the accessors at the end fetch it by tournament or player id. History entries join
 * this live data with the static tables to find names and trophies. The group table is ranked by
 * its row order, so updates must preserve or replace that order as a whole.
 */
#include "game/seasons/tournaments/model/Tournaments.h"

#include <algorithm>

#include "framework/data/RootMembers.h"
#include "game/config/StaticData.h"
#include "game/flow/GameServices.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/seasons/tournaments/logic/TournamentsBattleLogicModule.h"
#include "game/seasons/tournaments/model/StaticTournaments.h"
#include "game/seasons/tournaments/model/TournamentTags.h"

namespace Zemlo {

// Named differently, because TournamentType is an enumeration.
TYPE_AS(TournamentTable, Tournament, Bridge) {
  Member("id", &Tournament::StaticId);
  Member("startts", &Tournament::StartTimestamp);
  Member("endts", &Tournament::EndTimestamp);
  Member("endtsprev", &Tournament::EndPreviewTimestamp);
  Member("endtslp", &Tournament::GroupPhaseEndTimestamp);
  Member("name", &Tournament::Name);
  Member("host", &Tournament::Host);
}
TYPE(PlayerTournamentHistory, Bridge) {
  Member("t_id", &PlayerTournamentHistory::TournamentId);
  Member("pl", &PlayerTournamentHistory::PlaceNo);
  Member("g", &PlayerTournamentHistory::GuildId);
  Member("s", &PlayerTournamentHistory::Season);
}
TYPE(TournamentGroupPhaseTableEntry, Bridge) {
  Member("id", &TournamentGroupPhaseTableEntry::GuildId);
  Member("points", &TournamentGroupPhaseTableEntry::Score);
  Member("goals_scored", &TournamentGroupPhaseTableEntry::BattlePointsScored);
  Member("goals_against", &TournamentGroupPhaseTableEntry::BattlePointsLost);
  Member("matches", &TournamentGroupPhaseTableEntry::BattlesFinished);
}

// The accessors at the end of the file ask Live() for these same four types.
static const Data::RootMember<Tournaments> TournamentsMember("tournaments");
static const Data::RootMember<TournamentBattles> TournamentBattlesMember("tournament_map");
static const Data::RootMember<PlayersTournamentsHistory> TournamentsHistoryMember("player_tournaments_history");
static const Data::RootMember<TournamentGroupPhaseTables> GroupPhaseTablesMember("tournament_league_table");

// --- Tournaments

bool Tournament::Qualified() const {
  // Without a tournaments module nobody counts as qualified.
  const auto* module = FindService<TournamentsBattleLogicModule>();
  return module != nullptr && module->IsPlayerParticipate(StaticId);
}

Tournaments::Held Tournaments::GetById(std::int64_t tournamentId) const {
  const auto found =
      std::ranges::find_if(Value(), [&](const Held& one) { return one && one->StaticId == tournamentId; });
  return found == Value().end() ? nullptr : *found;
}

// The start is included and the end of the preview is not: with 100 and 200, a tournament is
// active from 100 to 199. EndTimestamp plays no part, so a tournament can still be active after
// it. An empty function accepts every tournament, and the first match in the list wins.
Tournaments::Held Tournaments::GetActive(std::int64_t now,
                                         const std::function<bool(const Tournament&)>& qualifiedFunc) const {
  const auto found = std::ranges::find_if(Value(), [&](const Held& one) {
    return one && one->StartTimestamp <= now && now < one->EndPreviewTimestamp &&
           (!qualifiedFunc || qualifiedFunc(*one));
  });
  return found == Value().end() ? nullptr : *found;
}

// Takes tournaments that start later than now but at most two days ahead, with the limit itself
// included. One that starts exactly now is left to GetActive, so no tournament is both future and
// active.
std::vector<Tournaments::Held> Tournaments::GetFutureTournamentsForHome(std::int64_t now) const {
  std::vector<Held> tournaments;
  for (const Held& one : Value()) {
    if (one && one->StartTimestamp > now && one->StartTimestamp - now <= 2 * DAY_IN_SECONDS) tournaments.push_back(one);
  }
  return tournaments;
}

// --- Trophies

std::shared_ptr<StaticTournament> PlayerTournamentHistory::StaticTournament() const {
  return TournamentsDataProvider::StaticTournament(TournamentId);
}

// The name is the tag of the trophy's tooltip, not a translated text. It is empty if the static
// tournament is not found.
std::string PlayerTournamentHistory::Name() const {
  const auto tournament = StaticTournament();
  return tournament ? TournamentTags::TrophyTooltip(tournament->Type.Value()) : "";
}

// Tries the reward row of the entry's own season first. If that row is absent, or present without
// a trophy, the lookup goes on to GetAny. The result may still be null.
std::shared_ptr<StaticTrophy> PlayerTournamentHistory::TrophyFor(std::int32_t place) const {
  const auto& rewards = TournamentsDataProvider::StaticTournamentRewards();
  const auto tournament = StaticTournament();
  const std::string type = tournament ? tournament->Type.Value() : "";
  const auto ofSeason = rewards.Get(type, place, Season);
  if (const auto trophy = ofSeason ? ofSeason->Trophy() : nullptr) return trophy;
  const auto latest = rewards.GetAny(type, place);
  return latest ? latest->Trophy() : nullptr;
}

// If no trophy is found for the player's place, the one for first place stands in.
std::shared_ptr<StaticTrophy> PlayerTournamentHistory::StaticTrophy() const {
  const auto mine = TrophyFor(PlaceNo);
  return mine ? mine : TrophyFor(1);
}

// --- The group phase

// A complete table replaces the old one, because its order is the ranking.
bool TournamentGroupPhaseTable::UpdateInternal(Bridge& other, bool keepDeleted) {
  // An update counts as complete if it contains every guild already in the table. With rows 7 and
  // 9, an update of 9, 7, 4 clears the table and brings its own order, while an update of 9 alone
  // is merged and keeps row 7. Clearing has to come before the merge, or the old rows would keep
  // their positions.
  const auto& incoming = static_cast<const TournamentGroupPhaseTable&>(other);
  if (std::ranges::all_of(Value(), [&](const auto& row) { return incoming.Has(row.first); })) Clear();
  return MapFromArray::UpdateInternal(other, keepDeleted);
}

// The entries keep the table's order, from which GetMyRank also counts.
IRanking::Entries TournamentGroupPhaseTable::GetRankingData() const {
  Entries entries;
  for (const auto& [guildId, entry] : Value()) entries.push_back(entry);
  return entries;
}

// The rank is the position counted from 1: in a table of 7, 9, 4, guild 4 has rank 3. A guild that
// is not in the table gets 0, not an empty value.
std::optional<std::int32_t> TournamentGroupPhaseTable::GetMyRank(std::int64_t myId) const {
  std::int32_t rank = 0;
  for (const auto& [guildId, entry] : Value()) {
    ++rank;
    if (guildId == myId) return rank;
  }
  return 0;
}

// Unlike the rank, the score of an absent guild is an empty value, so it can be told apart from a
// real score of 0.
std::optional<std::int64_t> TournamentGroupPhaseTable::GetMyScore(std::int64_t myId) const {
  const auto entry = Get(myId);
  return entry ? std::optional(entry->GetScore()) : std::nullopt;
}

// --- Access

std::shared_ptr<Tournaments> TournamentsDataProvider::Tournaments() {
  // The namespace is needed because the method's own name hides the class.
  return Live().Get<Zemlo::Tournaments>();
}
std::shared_ptr<ScheduledTournamentBattles> TournamentsDataProvider::Calendar(std::int64_t tournamentId) {
  return GetOrDefault(Live().Get<TournamentBattles>(), tournamentId);
}
// The battle's event id selects the calendar, and its own id selects the entry in it.
std::shared_ptr<ScheduledTournamentBattle> TournamentsDataProvider::ScheduledBattle(const Battle* battle) {
  const auto calendar = Calendar(battle == nullptr ? 0 : battle->EventId.Value());
  return calendar ? calendar->GetByBattleId(battle->Id) : nullptr;
}
std::shared_ptr<PlayerTournamentsHistory> TournamentsDataProvider::HistoryOf(std::int64_t playerId) {
  return GetOrDefault(Live().Get<PlayersTournamentsHistory>(), playerId);
}
std::shared_ptr<TournamentGroupPhaseTable> TournamentsDataProvider::GroupPhaseTable(std::int64_t tournamentId) {
  return GetOrDefault(Live().Get<TournamentGroupPhaseTables>(), tournamentId);
}

std::shared_ptr<StaticTournament> TournamentsDataProvider::StaticTournament(std::int64_t tournamentId) {
  return DataProvider::CurrentStaticData()->Get<StaticTournaments>().Get(tournamentId);
}

// Returns a reference to the table in the current static data, without passing on ownership.
// TrophyFor uses it only within one call.
const StaticTournamentRewards& TournamentsDataProvider::StaticTournamentRewards() {
  return DataProvider::CurrentStaticData()->Get<Zemlo::StaticTournamentRewards>();
}

}  // namespace Zemlo
