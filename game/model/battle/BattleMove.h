#pragma once

#include <cstdint>
#include <memory>

#include "framework/core/util/BitwiseUtils.h"
#include "framework/data/Array.h"
#include "game/model/battle/Crit.h"

namespace Zemlo {

// What a die shows, and what a roll gives.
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
  bool WasLevelUp = false;                   // by this roll
  bool ChangedGuildRankingPosition = false;  // until the next roll

  std::shared_ptr<Array<RollSlotType>> Slots;
  Primitive<RollSlotType> Type;
  Primitive<std::int64_t> Amount;
  Primitive<std::int64_t> UncappedAmount;
  std::shared_ptr<Zemlo::CritResult> CritResult;
  std::shared_ptr<CritGameInit> CritgameInit;

  // A tutorial goes on with it after the data was cleared.
  void Clear() override;
};

// A number read as a row of switches.
struct BitField : Primitive<std::uint64_t, BitField> {
  bool GetValueAt(std::int32_t index) const { return BitwiseUtils::GetBit(Value(), index); }
};

}  // namespace Zemlo
