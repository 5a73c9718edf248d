#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "framework/staticdata/LazyMap.h"
#include "parts/core/rewards/CoreReward.h"

namespace Parts {

// What a player gets on reaching a level. The reward may name a feature, which opens then.
class FeatureReward : public Bridge {
 public:
  std::int32_t Key = 0;
  void SetKey(std::int32_t key) { Key = key; }

  std::shared_ptr<CoreReward> Reward;
  std::uint32_t RequiredLevel = 0;
  std::uint64_t FeatureIconId = 0;  // graphic file

  std::string_view FeatureName() const;    // empty if the reward names none
  std::uint64_t GetFeatureIconId() const;  // 0 if the reward names no feature
};

class FeatureRewards : public LazyMap<std::int32_t, FeatureReward> {
 public:
  using LazyMap::LazyMap;

  std::vector<std::shared_ptr<FeatureReward>> GetAllSorted() const;  // by level
  // Returns null if no reward names the feature. Rewards with a list of features are not searched.
  std::shared_ptr<FeatureReward> Find(std::string_view featureName) const;
};

// The static data that the host supplies to the module.
class ILevelUnlockStaticModel {
 public:
  virtual ~ILevelUnlockStaticModel() = default;
  virtual const Parts::FeatureRewards& FeatureRewards() const = 0;
};

}  // namespace Parts
