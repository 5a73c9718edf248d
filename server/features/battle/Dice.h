#pragma once

#include <string>
#include <vector>

#include "server/base/Random.h"

namespace Server {

// What a throw of the three dice shows. Three equal symbols win what they show. Any other result has at least one coin
// ("Xp" or "BigXp") and pays for the coins.
struct DiceResult {
  std::string Type;  // "Attack", "Crit", "Energy", "Xp", "BigXp", "Shield" or "Gift"
  std::vector<std::string> Slots;

  bool IsWin() const { return Slots[0] == Slots[1] && Slots[1] == Slots[2]; }
};
DiceResult ThrowDice(Random& random);
Int CoinValue(const DiceResult& dice);  // in experience
// `result` is one of the types above for three equal symbols, "NearMiss" or "Mixed". Returns an empty result for
// others.
DiceResult ForcedDiceResult(Random& random, const std::string& result);

}  // namespace Server
