#pragma once

#include <cstdint>
#include <memory>

#include "framework/data/Array.h"

namespace Parts {

// The raid on offer. Cells are numbered from 1.
class RaidData : public Bridge {
 public:
  std::int64_t PlayerId = 0;
  std::int64_t SoftCurrencyMax = 0;
  std::int32_t Multiplier = 0;
  std::shared_ptr<Array<bool>> Gird;  // true for each opened cell
};

// What an opened cell contained.
class RaidResult : public Bridge {
 public:
  std::int32_t SlotId = 0;
  std::int64_t PlayerId = 0;
  bool IsBomb = false;
  bool IsKey = false;
  std::int64_t SoftCurrencyBonus = 0;

  bool IsGameEnded() const { return IsBomb || IsKey; }
  bool IsEmpty() const { return SlotId == 0; }
};

}  // namespace Parts
