#pragma once

#include "server/features/battle/Battles.h"

namespace Server {

// A player's roll. The caller applies "Attack" and "Crit" results to its battle.
struct Roll {
  std::string Type;
  Int Multiplier = 1;
  Int Amount = 0;
  Json Move;    // the result as the client animates it
  Json Reward;  // rewards other than battle score
};

Roll TakeRoll(Call& call);  // spends the energy and rolls; throws Refusal if there is too little
void FinishRoll(Call& call, Roll roll);

// Records the result of a critical hit against a player or a boss.
void SetCritResult(Roll& roll, Int opponent, Int shieldsLeft, bool blocked, Int score);

}  // namespace Server
