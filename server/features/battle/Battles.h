#pragma once

#include "server/game/Game.h"

namespace Server {

inline constexpr Int LineCount = 10;

Int LinePoints(Int line);
Json AllLinePoints();
Int LineStart(const Battle& battle, Int line);
Int BattleEnd(const Battle& battle);
bool IsLineOver(const Battle& battle, Int line, Int now);
Int SideOf(const Battle& battle, Int guild);  // 1 or 2; 0: neither

Battle& BeginBattle(Game& game, const Fixture& fixture, Int lineSeconds);
void PlayBattle(Game& game, Battle& battle, Int until);  // lets the bots roll and closes the lines that are over
Battle& BattleOf(Game& game, Int id);

Fighter& FighterOf(Battle& battle, Int line, const Player& player);

// One throw of the three dice.
struct Throw {
  std::string Type;  // what it gives: "Attack", "Crit", "Energy", "Xp", "BigXp", "Shield" or "Gift"
  std::vector<std::string> Slots;
};
Throw ThrowDice(Random& random);
Throw ForcedThrow(const std::string& type);  // empty when there is no such result

// A blow against somebody on the other side. Shields take half of it and break.
struct Crit {
  Int Opponent = 0;
  Int Score = 0;
  bool Blocked = false;
};
Crit ApplyCrit(Game& game, Battle& battle, Int line, Fighter& attacker, Int power);

// What clients are told.
Json BattleHead(const Battle& battle);
Json LineOf(Game& game, const Battle& battle, Int line);
Json WholeBattle(Game& game, const Battle& battle);
Json FighterView(Game& game, const Fighter& fighter);
void AddBattle(Game& game, const Battle& battle, bool whole, Json& answer);  // with both guilds
bool AddAnyBattle(Game& game, Int id, bool whole, Json& answer);             // also one that a room keeps itself
void PushToWatchers(Game& game, Battle& battle, Json changes, Int except = 0);

// Tells the watchers and the answer what one of the caller's actions did to a line.
void PublishFighter(Call& call, Battle& battle, Int line, const Fighter& fighter, Json changes);

}  // namespace Server
