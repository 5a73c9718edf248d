#pragma once

#include <memory>
#include <vector>

#include "game/config/rewards/Config.h"
#include "parts/core/rewards/CoreReward.h"

namespace Zemlo {

class Reward : public CoreReward {
 public:
  std::int32_t Key = 0;
  void SetKey(std::int32_t key) { Key = key; }
  virtual bool IsDuplicate() const { return false; }  // given in the place of a thing that the player has

  // What the reward consists of, in the order in which it is shown, as far as there are views for it.
  static ItemConfigs GetAll(const CoreReward& reward, bool isDuplicate);
  Configs Get();

  // The items as they were sent.
  std::vector<std::uint64_t> GetItems() const;
  std::vector<std::int64_t> GetItemAmounts() const;

  // What the share of a level that the reward gives is worth to a player on a level between the two.
  std::int64_t GetExactXpFromXpPercent(std::int64_t xpForCurrentLevel, std::int64_t xpForNextLevel) const;
};

}  // namespace Zemlo
