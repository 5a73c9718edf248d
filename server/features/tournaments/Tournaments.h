#pragma once

#include "server/game/Game.h"

namespace Server {

// Adds the tournaments in which the player's guild has been rewarded.
void AddTournamentHistory(const Player& player, Json& answer);

// Adds what the player's reward for a tournament battle tells about the match.
void AddMatchToGift(Game& game, const Battle& battle, Int playerGuild, Json& gift);

// The countries of a country's continent, the best known first.
std::vector<std::string> ContinentOf(const std::string& country);

// The country for which the player's guild plays in the continental tournament, or else the player's own.
std::string CountryPlayedFor(const Game& game, const Player& player);

// The multipliers that players can choose from in a tournament's matches: [[multiplier, energy], ...].
Json TournamentMultipliers(const Game& game, Int tournament);

// Whether the guilds of this battle play for countries.
bool IsBetweenCountries(const Game& game, const Battle& battle);

// What a player has won in the tournaments of a season.
struct CupCounts {
  Int Local = 0, Global = 0;  // first places
  Int Trophies = 0;
};
CupCounts CupsOf(const Game& game, const Player& player, Int season);
Json CupsView(const Guild& guild);  // rows of the guild's history
void ForgetCups(Guild& guild);

// Ends the tournament if it was over by `time`.
void FinishTournamentBefore(Game& game, Int time);

// Whether the result of this battle is still needed to end the current round.
bool IsInCurrentRound(const Game& game, Int battle);

}  // namespace Server
