#pragma once

#include "parts/core/contracts/IFeatureIcons.h"
#include "parts/core/controller/PartController.h"
#include "parts/dormant/levelunlock/FeatureRewards.h"

namespace Parts {

// Knows which features and rewards open at which player level.
class LevelUnlockController final : public PartController<Parts::GameplayModel, ILevelUnlockStaticModel>,
                                    public IFeatureIcons {
 public:
  bool IsRewardUnlocked(const FeatureReward* feature) const;
  std::vector<std::shared_ptr<FeatureReward>> GetAllRewards() const;  // by level
  std::uint64_t GetFeatureIconId(std::string_view featureName) const override;
};

}  // namespace Parts
