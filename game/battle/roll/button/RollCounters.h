#pragma once

#include <cstdint>

#include "framework/net/ServerAnswer.h"
#include "parts/core/counters/HeldUpdate.h"
#include "parts/core/counters/PlayerStats.h"

namespace Zemlo {

// Keeps the player's counters in step with a roll: the energy drops when the roll is sent, and winnings wait until they
// are shown. A view that animates a winning releases its counter itself; whatever is left is released here, at the
// latest when this object is destroyed. The level-up panel releases the energy and the gems of its own update.
class RollCounters {
 public:
  RollCounters() = default;
  ~RollCounters() { Release(); }
  RollCounters(const RollCounters&) = delete;
  RollCounters& operator=(const RollCounters&) = delete;

  // Shows the price before the server has answered.
  void ShowPrice(std::int64_t energy);
  // Holds back what the answer changed, except for the price.
  void Hold(ServerAnswer answer);
  // Also takes back the price of a roll without an answer.
  void Release();

 private:
  void EndPrice();

  std::int64_t _price = 0;
  std::int32_t _priceUpdate = 0;  // 0 if no price is shown
  HeldUpdate<EnergyUpdateDelay, EnergyUpdateExecute> _energy;
  HeldUpdate<GemsUpdateDelay, GemsUpdateExecute> _gems;
  HeldUpdate<ShieldsUpdateDelay, ShieldsUpdateExecute> _shields;
  HeldUpdate<XpUpdateDelay, XpUpdateExecute> _xp;
};

}  // namespace Zemlo
