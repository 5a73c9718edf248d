#pragma once

#include <string>
#include <vector>

#include "server/base/Random.h"

namespace Server {

// A throw of the three dice. Three equal symbols win what they show. Any other throw shows at least one coin ("Xp" or
// "BigXp") and pays for the coins.
struct Throw {
  std::string Type;  // "Attack", "Crit", "Energy", "Xp", "BigXp", "Shield" or "Gift"
  std::vector<std::string> Slots;

  bool IsWin() const { return Slots[0] == Slots[1] && Slots[1] == Slots[2]; }
};
Throw ThrowDice(Random& random);
Int CoinValue(const Throw& thrown);  // in experience
// `result` is one of the types above for three equal symbols, "NearMiss" or "Mixed". Returns an empty throw for others.
Throw ForcedThrow(Random& random, const std::string& result);

}  // namespace Server
