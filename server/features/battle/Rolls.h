#pragma once

#include "server/features/battle/Battles.h"

namespace Server {

// One roll of a player, paid with energy. What it does in the battle is for the caller to decide: "Attack" and "Crit".
struct Roll {
  std::string Type;
  Int Multiplier = 1;
  Int Amount = 0;
  Json Move;    // what the client plays back
  Json Reward;  // what it gives beside the battle
};

Roll TakeRoll(Call& call);  // refuses when the energy is short, else takes it and throws the dice
void FinishRoll(Call& call, Roll roll);

// The result of a critical hit, for both kinds of opponents.
void SetCritResult(Roll& roll, Int opponent, Int shieldsLeft, bool blocked, Int score);

}  // namespace Server
