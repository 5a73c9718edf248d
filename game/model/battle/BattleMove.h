#pragma once

#include <cstdint>
#include <memory>

#include "framework/core/util/BitwiseUtils.h"
#include "framework/data/Array.h"
#include "game/model/battle/Crit.h"

namespace Zemlo {

// A die face, and the reward type of a roll.
enum class RollSlotType {
  None = 0,
  Attack = 1,
  Crit = 2,
  Energy = 3,
  Xp = 4,
  BigXp = 5,
  Shield = 6,
  Gift = 7,
  SetRecipe = 8,
  SoftCurrency = 9,
  Attack2x = 11,
  Sabotage = 12,
};

// The player's last roll.
class BattleMove : public Bridge {
 public:
  bool WasLevelUp = false;                   // this roll caused a level-up
  bool ChangedGuildRankingPosition = false;  // valid until the next roll

  std::shared_ptr<Array<RollSlotType>> Slots;
  Primitive<RollSlotType> Type;
  Primitive<std::int64_t> Amount;
  Primitive<std::int64_t> UncappedAmount;
  std::shared_ptr<Zemlo::CritResult> CritResult;
  std::shared_ptr<CritGameInit> CritgameInit;

  // Overridden because the tutorial still uses the move after the data is cleared.
  void Clear() override;
};

// An integer used as a set of bit flags.
struct BitField : Primitive<std::uint64_t, BitField> {
  bool GetValueAt(std::int32_t index) const { return BitwiseUtils::GetBit(Value(), index); }
};

}  // namespace Zemlo
