#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "framework/data/Array.h"
#include "game/config/rewards/Milestones.h"

namespace Zemlo {

// Places that get the same reward, both inclusive. Sent as [min, max].
class RankingPlaceRange : public Bridge {
 public:
  std::int32_t Index = 0;
  std::int32_t Min = 0;
  std::int32_t Max = 0;

  void SetIndex(std::int32_t index) { Index = index; }
};

// The rewards of a global ranking.
class GlobalRewards : public Bridge {
 public:
  std::shared_ptr<Array<RankingPlaceRange>> Places;
  std::shared_ptr<MilestoneReward> Reward;  // one milestone for each range

  using PlaceRewards = std::pair<std::shared_ptr<RankingPlaceRange>, Configs>;
  std::vector<PlaceRewards> GetRewardsSorted() const;  // best places first
};

}  // namespace Zemlo
