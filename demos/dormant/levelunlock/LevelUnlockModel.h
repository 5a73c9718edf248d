#pragma once

#include "parts/dormant/levelunlock/FeatureRewards.h"

namespace Wavecrest {

// The rewards for reaching a level, which the product's static data lacks: content/static/levelunlock.json.
class LevelUnlockData {
 public:
  LevelUnlockData();
  const FeatureRewards& Rewards() const { return _rewards; }

 private:
  FeatureRewards _rewards;
};

// The contracts of the level unlock module.

template <class TBase>
class LevelUnlockGameplay : public TBase {};

template <class TBase>
class LevelUnlockStatic : public TBase, public Parts::ILevelUnlockStaticModel {
 public:
  const Parts::FeatureRewards& FeatureRewards() const override { return _data.Rewards(); }

 private:
  LevelUnlockData _data;
};

}  // namespace Wavecrest
