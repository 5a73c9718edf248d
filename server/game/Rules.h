#pragma once

#include "server/game/Game.h"

namespace Server {

inline constexpr Int kDay = 86400;
inline constexpr Int kHighestLevel = 100;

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
void Give(Game& game, Player& player, const Json& reward, Json& answer);
void AddItem(Player& player, Int item, Int count);

}  // namespace Server
