#pragma once

#include "server/game/Game.h"

namespace Server {

inline constexpr Int LineCount = 10;

Int LinePoints(Int line);
Json AllLinePoints();
Int LineStart(const Battle& battle, Int line);
Int BattleEnd(const Battle& battle);
bool IsLineOver(const Battle& battle, Int line, Int now);
// A line ends with a penalty shot, during which nobody can roll.
Int PenaltyStart(const Game& game, const Battle& battle, Int line);
Int SideOf(const Battle& battle, Int guild);  // 1 or 2; 0 if the guild is not in the battle
// Multiplies the score of a side's players. The guild that is behind gets a bonus.
double AttackBonus(const Battle& battle, Int side);

Battle& BeginBattle(Game& game, const Fixture& fixture, Int lineSeconds);
void PlayBattle(Game& game, Battle& battle, Int until);  // plays the bots and closes finished lines
void PlayBots(Game& game, Battle& battle, Int line, Int until);
Battle& BattleOf(Game& game, Int id);

Fighter& FighterOf(Battle& battle, Int line, const Player& player);

// A player who joins a guild owns a line in each of its running battles. One who leaves gives it up.
void AssignLines(Game& game, const Player& player);
// Whether the player has scored for the other side before changing guild.
bool HasFoughtForOthers(const Battle& battle, const Player& player, Int side);
void ReleaseLines(Game& game, const Player& player);
// After a change of the player's name or country, which all entries on the lines repeat.
void PushFighterEntries(Game& game, const Player& player, Int except = 0);
// The line that receives attack points: the player's own, or the first open one. Refuses if the battle is not running.
Int LineForAttackPoints(Game& game, const Battle& battle, const Player& player);

// A critical hit. A shield of the opponent halves the score and is used up.
Int RandomOpponent(Game& game, const Battle& battle, Int line, const Fighter& attacker);  // 0 if there is none
struct Crit {
  Int Score = 0;
  bool Blocked = false;
};
Crit ApplyCrit(Game& game, Fighter& attacker, Player& opponent, Int power);

// Client views of battles.
Json BattleSummary(const Battle& battle);
Json LineView(Game& game, const Battle& battle, Int line);
Json WholeBattle(Game& game, const Battle& battle);
Json FighterView(Game& game, const Fighter& fighter);
void AddBattle(Game& game, const Battle& battle, bool whole, Json& answer);  // also adds both guilds
bool AddAnyBattle(Game& game, Int id, bool whole, Json& answer);             // also finds battles owned by a feature
std::vector<Int> Watchers(Game& game, const Battle& battle);
void PushToWatchers(Game& game, Battle& battle, Json changes, Int except = 0);

// Sends a fighter's updated entry to the watchers and adds it to the caller's answer.
void PublishFighter(Call& call, Battle& battle, Int line, const Fighter& fighter, Json changes);

}  // namespace Server
