#pragma once

#include <cstdint>
#include <memory>

#include "framework/data/Array.h"

namespace Parts {

// The sabotage on offer, and the cost of repairing the player's own restaurant. Elements are numbered from 1.
class SabotageData : public Bridge {
 public:
  std::int64_t PlayerId = 0;  // 0 if there is no sabotage on offer
  std::int64_t Expired = 0;   // the end of the offer, in Unix seconds
  std::int32_t Multiplier = 0;
  std::int64_t ProtectionTimestamp = 0;
  std::shared_ptr<Array<std::int64_t>> RepairsCost;
};

class SabotageResult : public Bridge {
 public:
  std::int64_t PlayerId = 0;
  bool Block = false;
  std::int32_t ShieldsLeft = 0;
  std::int64_t SoftCurrencyStolen = 0;

  bool IsEmpty() const { return PlayerId == 0; }
};

}  // namespace Parts
