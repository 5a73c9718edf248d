#pragma once

#include <vector>

#include "framework/staticdata/LazyMap.h"
#include "game/config/rewards/Reward.h"
#include "game/config/season/PlayerSeasonPassData.h"

namespace Zemlo {

class SpecialTierReward : public Reward {
 public:
  Primitive<std::int32_t> IsSpecial;
};

// A season pass tier, unlocked by points. Has a free and a premium reward.
class SeasonPassTier : public Bridge {
 public:
  std::int32_t Key = 0;
  std::int32_t No = 0;
  std::int32_t SeasonNo = 0;
  std::int32_t Points = 0;
  std::shared_ptr<Reward> NormalRewards;
  std::shared_ptr<SpecialTierReward> PremiumRewards;
  std::int32_t IsSpecialData = 0;
  bool Final = false;  // repeats every RepeatPoints points
  std::int32_t RepeatPoints = 0;

  void SetKey(std::int32_t key) { Key = key; }

  bool IsSpecial() const { return PremiumRewards && PremiumRewards->IsSpecial.Value() > 0; }
  bool HasRewards(bool premium) const;
  bool CanRewardBeClaimed(const PlayerSeasonPassData* data, bool premium) const;
  bool CanAnyRewardCanBeClaimed(const PlayerSeasonPassData* data, std::int64_t currentTs) const;

  // Return how many more times the final tier can be claimed; 0 or less if there is nothing to claim.
  std::int32_t FinalFreeRewardsToClaim(const PlayerSeasonPassData* data) const;
  std::int32_t FinalPremiumRewardsToClaim(const PlayerSeasonPassData* data) const;

 private:
  std::int32_t RepetitionsLeft(const PlayerSeasonPassData& data, std::int32_t claimed) const;
};

class StaticSeasonPass : public LazyMap<std::int32_t, SeasonPassTier> {
 public:
  using Tiers = std::vector<std::shared_ptr<SeasonPassTier>>;

  using LazyMap::LazyMap;

  const std::vector<std::int32_t>& GetSeasonNoTiers(std::int32_t seasonNo) const;
  // Returns a season's tiers sorted by required points. Use TryGetValue to look up a tier by id.
  Tiers Get(std::int32_t seasonNo) const;
  std::shared_ptr<SeasonPassTier> GetLast(std::int32_t seasonNo) const;
  // Returns the player's next tier, or the last tier if all are reached.
  std::shared_ptr<SeasonPassTier> GetFirst(const PlayerSeasonPassData* playerPassData, std::int32_t seasonNo) const;

 private:
  IndexData<std::int32_t, std::int32_t>& _seasonNoIndex = AddIndex<std::int32_t>("SeasonNoIndex");
};

}  // namespace Zemlo
