#pragma once

#include <memory>
#include <vector>

#include "game/config/rewards/RewardConfigs.h"
#include "parts/core/rewards/CoreReward.h"

namespace Zemlo {

class Reward : public CoreReward {
 public:
  std::int32_t Key = 0;
  void SetKey(std::int32_t key) { Key = key; }
  virtual bool IsDuplicate() const { return false; }  // replaces something the player already owns

  // Returns the reward's components in display order, omitting those that have no view.
  static ItemConfigs GetAll(const CoreReward& reward, bool isDuplicate);
  Configs Get();

  // The items as sent by the server.
  std::vector<std::uint64_t> GetItems() const;
  std::vector<std::int64_t> GetItemAmounts() const;

  // Converts the reward's XP percentage to points, given the XP bounds of the player's level.
  std::int64_t GetExactXpFromXpPercent(std::int64_t xpForCurrentLevel, std::int64_t xpForNextLevel) const;
};

}  // namespace Zemlo
