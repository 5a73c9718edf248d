#pragma once

#include <cstdint>
#include <memory>

#include "framework/data/Map.h"
#include "game/config/rewards/Milestones.h"

namespace Zemlo {

// The player's progress on a wheel. Its key is the id of the wheel's chest.
class PlayerWheel : public Bridge {
 public:
  std::int64_t Key = 0;
  Primitive<std::int32_t> Remaining;  // spins
  Primitive<std::int32_t> PriceX1;    // in gems, for the next spin
  Primitive<std::int32_t> PriceX10;
  Primitive<std::int32_t> Opened;   // a bit for each slot that has been won
  Primitive<std::int32_t> OpenCnt;  // spins so far
  Primitive<std::int32_t> MilestonesClaimed;

  void SetKey(std::int64_t key) { Key = key; }
  bool IsWon(std::int32_t slot) const;
};

class PlayerWheels : public Map<std::int64_t, PlayerWheel> {};

// The rewards for certain numbers of spins.
class StaticWheelMilestonesRewards : public LazyMap<std::int64_t, StaticMilestoneReward> {
 public:
  using LazyMap::LazyMap;
  std::shared_ptr<StaticMilestoneReward> GetMilestones(std::int64_t chestId) const;  // null if the wheel has none
};

}  // namespace Zemlo
