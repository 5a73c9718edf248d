/*
 * Answers the questions the game asks about one tournament battle, replacing the answers of
 * BattleActions only where a continental tournament needs others. The battle's event id leads to
 * the static tournament, its id to the calendar, and the calendar to the scheduled match, which
 * names the two countries. Team ids, home sides and team line-ups follow from that match. For
 * other tournaments the calls fall through to the base class. No result is kept here, so each call
 * looks everything up again.
 */
#include "game/seasons/tournaments/logic/TournamentActions.h"

#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayersCache.h"
#include "game/model/Root.h"
#include "game/model/battle/CountryTeams.h"
#include "game/seasons/tournaments/logic/TournamentsBattleLogicModule.h"
#include "game/seasons/tournaments/model/StaticTournaments.h"
#include "game/seasons/tournaments/model/Tournaments.h"

namespace Zemlo {

bool TournamentActions::IsContinentalTournament() const {
  const auto tournament = TournamentsDataProvider::StaticTournament(Battle.EventId.Value());
  return tournament && tournament->IsContinental();
}

// Null if there is no calendar; a tournament that is not found is looked up under id 0.
std::shared_ptr<ScheduledTournamentBattle> TournamentActions::Scheduled() const {
  const auto tournament = TournamentsDataProvider::StaticTournament(Battle.EventId.Value());
  const auto calendar = TournamentsDataProvider::Calendar(tournament ? tournament->Id : 0);
  return calendar ? calendar->GetByBattleId(Battle.Id) : nullptr;
}

// Both codes are empty for a guild tournament and also for a continental match that the calendar
// does not hold. GetTeam1Id and GetTeam2Id take an empty code as the sign to use the base answer.
std::pair<std::string, std::string> TournamentActions::Countries() const {
  const auto scheduled = IsContinentalTournament() ? Scheduled() : nullptr;
  if (!scheduled) return {};
  return {scheduled->GetTeam1CountryCode(), scheduled->GetTeam2CountryCode()};
}

// --- Teams and sides

bool TournamentActions::IsMyBattle() {
  if (!IsContinentalTournament()) return BattleActions::IsMyBattle();
  const auto scheduled = Scheduled();
  return scheduled && scheduled->IsPlayerParticipant(MyPlayerId());
}

std::int64_t TournamentActions::GetPlayerTeamId() {
  const auto& player = Live().Player;
  const std::string country = player ? player->CountryCode.Value() : "";
  if (country.empty() || !IsContinentalTournament()) return BattleActions::GetPlayerTeamId();
  const auto match = Scheduled();
  const bool takesPart = match && match->IsPlayerParticipant(MyPlayerId());
  // The country played for wins over the one in the profile: a player from "DE" who is fielded for
  // "FR" gets the id of "FR". A player who only watches gets the id of the own country, which need
  // not be one of the two teams.
  return CountryTeams::IdOf(takesPart ? match->GetCountryPlayedFor(MyPlayerId()) : country);
}

std::int64_t TournamentActions::GetTeam1Id(bool checkSides) {
  const std::string country = Countries().first;
  return country.empty() ? BattleActions::GetTeam1Id(checkSides) : CountryTeams::IdOf(country);
}
std::int64_t TournamentActions::GetTeam2Id(bool checkSides) {
  const std::string country = Countries().second;
  return country.empty() ? BattleActions::GetTeam2Id(checkSides) : CountryTeams::IdOf(country);
}

BattleGuildSide TournamentActions::GetTeam1Side() {
  // The sides are fixed so that they agree with the order of the countries in the calendar;
  // ShouldSwapSide returns false for the same battles.
  return IsContinentalTournament() ? BattleGuildSide::Left : BattleActions::GetTeam1Side();
}
BattleGuildSide TournamentActions::GetTeam2Side() {
  return IsContinentalTournament() ? BattleGuildSide::Right : BattleActions::GetTeam2Side();
}

bool TournamentActions::IsHost(const std::string& countryCode) const {
  const auto tournaments = TournamentsDataProvider::Tournaments();
  const auto tournament = tournaments ? tournaments->GetById(Battle.EventId.Value()) : nullptr;
  return tournament && tournament->Host.Value() == countryCode;
}

std::optional<bool> TournamentActions::IsTeam1HomeSide() {
  const auto isHome = BattleActions::IsTeam1HomeSide();
  // The test is whether the base class has an answer, not whether that answer is true. A base
  // answer of false is returned as it is; only an absent one is replaced by comparing the country
  // with the host.
  return isHome || !IsContinentalTournament() ? isHome : IsHost(Countries().first);
}
std::optional<bool> TournamentActions::IsTeam2HomeSide() {
  const auto isHome = BattleActions::IsTeam2HomeSide();
  return isHome || !IsContinentalTournament() ? isHome : IsHost(Countries().second);
}

bool TournamentActions::ShouldSwapSide() {
  return !IsContinentalTournament() && BattleActions::ShouldSwapSide();
}

// --- Looks

BattleTeams TournamentActions::GetBattleTeams() {
  if (!IsContinentalTournament()) return BattleActions::GetBattleTeams();
  const auto scheduled = Scheduled();
  // Without a scheduled match the teams are empty; the base answer is not used, as it would
  // describe guilds.
  return scheduled ? scheduled->GetTeams() : BattleTeams();
}

// The power of a country is the sum of its fighters' levels.
void TournamentActions::GetTeamPowers(std::function<void(std::int64_t left, std::int64_t right)> onFinish) {
  if (!IsContinentalTournament()) {
    BattleActions::GetTeamPowers(std::move(onFinish));
    return;
  }
  // The levels are read inside the callback, after the download, because they come from
  // PlayersCache. The result may therefore arrive after this method has returned.
  DownloadMissingFightersInfo([self = Ref<TournamentActions>(this), onFinish] {
    if (!self || !onFinish) return;
    const Gameplay* game = FindService<Gameplay>();
    const auto powerOf = [&](const FighterList& team) {
      std::int64_t power = 0;
      for (const Fighter& fighter : team) {
        // Fighters with levels 10, 12 and 9 give 31. Without the game or its cache the sum stays
        // 0, and onFinish is still called.
        if (game != nullptr && game->PlayersCache) power += game->PlayersCache->GetPlayerLevel(fighter->GetId());
      }
      return power;
    };
    const Teams teams = self->GetTeams();
    onFinish(powerOf(teams.Team1), powerOf(teams.Team2));
  });
}

std::unique_ptr<ChatConfig> TournamentActions::GetChatConfigToShareInfo() {
  const auto* module = FindService<TournamentsBattleLogicModule>();
  // The key belongs to the player's match in the tournament running now, not to the battle held
  // here. Without a key the base configuration is used.
  const auto chatKey = module == nullptr || !IsContinentalTournament()
                           ? std::nullopt
                           : module->GetTournamentChatKeyForContinental(GameServices::GetCurrentTimestamp());
  if (chatKey) return std::make_unique<NationalTournamentChatConfig>(*chatKey);
  return BattleActions::GetChatConfigToShareInfo();
}

}  // namespace Zemlo
