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

// One step of a season's pass: points reach it, and it has a reward for everybody and one for who bought the pass.
class SeasonPassTier : public Bridge {
 public:
  std::int32_t Key = 0;
  std::int32_t No = 0;
  std::int32_t SeasonNo = 0;
  std::int32_t Points = 0;
  std::shared_ptr<Reward> NormalRewards;
  std::shared_ptr<SpecialTierReward> PremiumRewards;
  std::int32_t IsSpecialData = 0;
  bool Final = false;  // repeats every few points
  std::int32_t RepeatPoints = 0;

  void SetKey(std::int32_t key) { Key = key; }

  bool IsSpecial() const { return PremiumRewards && PremiumRewards->IsSpecial.Value() > 0; }
  bool HasRewards(bool premium) const;
  bool CanRewardBeClaimed(const PlayerSeasonPassData* data, bool premium) const;
  bool CanAnyRewardCanBeClaimed(const PlayerSeasonPassData* data, std::int64_t currentTs) const;

  // How often the final tier can be claimed still; 0 or less when everything was.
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
  // A season's tiers by the points that they need. One tier by its id comes from TryGetValue.
  Tiers Get(std::int32_t seasonNo) const;
  std::shared_ptr<SeasonPassTier> GetLast(std::int32_t seasonNo) const;
  // The tier that the player is heading for; the last one when he has them all.
  std::shared_ptr<SeasonPassTier> GetFirst(const PlayerSeasonPassData* playerPassData, std::int32_t seasonNo) const;

 private:
  IndexData<std::int32_t, std::int32_t>& _seasonNoIndex = AddIndex<std::int32_t>("SeasonNoIndex");
};

}  // namespace Zemlo
