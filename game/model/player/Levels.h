#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "framework/data/Map.h"
#include "parts/core/rewards/CoreReward.h"

namespace Zemlo {

// The experience at which each level begins.
class Levels : public Map<std::int32_t, std::int64_t> {
 public:
  std::int64_t GetXpForLevel(std::int32_t level) const { return Get(level); }
  std::int32_t GetLevelForXp(std::int64_t xp) const;

  void Clear() override;

 protected:
  void OnUpdate() override;

 private:
  std::vector<std::pair<std::int64_t, std::int32_t>> _byXp;
};

// A stat before and after a level-up, e.g. [10,12].
class LevelUpStatChange : public Bridge {
 public:
  std::int64_t Previous = 0;
  std::int64_t Current = 0;
};

class LevelUpRewards : public CoreReward {
 public:
  std::shared_ptr<LevelUpStatChange> Attack;
  std::shared_ptr<LevelUpStatChange> Crit;

  // Overridden because the tutorial still shows the rewards after the data is cleared.
  void Clear() override;
};

}  // namespace Zemlo
