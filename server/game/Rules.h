#pragma once

#include "server/game/Game.h"

namespace Server {

inline constexpr Int MaxLevel = 100;

Int LevelStart(Int level);  // the experience at which it begins
Json Levels();
Int AttackPower(Int level);
Int CritPower(Int level);

Int EnergyLimit(const Player& player, Int now);
Int EnergyInterval(const Player& player, Int now);  // seconds for one point
void RenewEnergy(Player& player, Int now);

Player& NewPlayer(Game& game, std::string_view token);

// Gives what a reward record names: "en", "gems", "xp", "xp_pct", "softc", "spass_pts", "items" with "items_amount".
// A level-up on the way is put into the answer.
void GiveReward(Game& game, Player& player, const Json& reward, Json& answer);
std::string ItemType(const Game& game, Int item);  // "ChestKey", "Card" ...; empty: unknown
Int ItemQuality(const Game& game, Int item);       // 1 or more
void AddItem(Player& player, Int item, Int count);

// Tells every room that counts it: "roll", "attack" (points), "crit", "shield", "win battle", "win line", "send gift",
// "open chest", "spend energy", "collect card", "chat", "beat boss", "join guild", "change skin", and "face Attack" and
// the like (how many dice showed it).
void ReportActivity(Game& game, Player& player, std::string_view activity, Int count = 1);

}  // namespace Server
