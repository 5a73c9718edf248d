#pragma once

#include "server/game/Game.h"

namespace Server {

inline constexpr Int LineCount = 10;

Int LinePoints(Int line);
Json AllLinePoints();
Int LineStart(const Battle& battle, Int line);
Int BattleEnd(const Battle& battle);
bool IsLineOver(const Battle& battle, Int line, Int now);
Int SideOf(const Battle& battle, Int guild);  // 1 or 2; 0 if the guild is not in the battle

Battle& BeginBattle(Game& game, const Fixture& fixture, Int lineSeconds);
void PlayBattle(Game& game, Battle& battle, Int until);  // simulates bot rolls and closes finished lines
Battle& BattleOf(Game& game, Int id);

Fighter& FighterOf(Battle& battle, Int line, const Player& player);

// One throw of the three dice.
struct Throw {
  std::string Type;  // "Attack", "Crit", "Energy", "Xp", "BigXp", "Shield" or "Gift"
  std::vector<std::string> Slots;
};
Throw ThrowDice(Random& random);
Throw ForcedThrow(const std::string& type);  // empty for an unknown type

// A critical hit on a random opponent. A shield halves the score and is used up.
struct Crit {
  Int Opponent = 0;
  Int Score = 0;
  bool Blocked = false;
};
Crit ApplyCrit(Game& game, Battle& battle, Int line, Fighter& attacker, Int power);

// Client views of battles.
Json BattleHead(const Battle& battle);
Json LineOf(Game& game, const Battle& battle, Int line);
Json WholeBattle(Game& game, const Battle& battle);
Json FighterView(Game& game, const Fighter& fighter);
void AddBattle(Game& game, const Battle& battle, bool whole, Json& answer);  // also adds both guilds
bool AddAnyBattle(Game& game, Int id, bool whole, Json& answer);             // also finds battles owned by a feature
void PushToWatchers(Game& game, Battle& battle, Json changes, Int except = 0);

// Sends a fighter's updated entry to the watchers and adds it to the caller's answer.
void PublishFighter(Call& call, Battle& battle, Int line, const Fighter& fighter, Json changes);

}  // namespace Server
