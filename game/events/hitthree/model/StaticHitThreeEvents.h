#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/staticdata/LazyContainer.h"
#include "framework/staticdata/LazyMap.h"
#include "game/config/rewards/Milestones.h"
#include "game/model/battle/BattleMove.h"

namespace Zemlo {

// An event in which one symbol of the dice brings points. The assets are file ids; 0 means that there is none.
class StaticHitThreeEvent : public Bridge {
 public:
  std::uint64_t Key = 0;
  Primitive<std::string> Name;
  std::int64_t DurationHours = 0;
  RollSlotType Type = RollSlotType::None;
  std::shared_ptr<Array<std::int64_t>> HitPoints;  // for one, two and three of the symbol in a roll
  Primitive<std::string> Color;
  std::int64_t RewardId = 0;
  std::uint64_t AssetButtonId = 0;
  std::uint64_t AssetBannerId = 0;
  std::uint64_t AssetCurrencyId = 0;
  std::uint64_t DiceAssetId = 0;  // a bundle with a CustomDiceFaceConfig
  std::int64_t GlobalRewards = 0;

  void SetKey(std::uint64_t key) { Key = key; }

  bool HasGlobalRanking() const;
};
class StaticHitThreeEvents : public LazyMap<std::uint64_t, StaticHitThreeEvent> {
 public:
  using LazyMap::LazyMap;
};

// The milestones of an event, and the rewards of its ranking groups.
class StaticHitThreeEventReward : public StaticMilestoneReward {
 public:
  Primitive<std::string> Name;
  Primitive<std::string> Color;
  std::shared_ptr<MilestoneReward> RewardRanking;

  Configs GetRankingRewards(std::int32_t place) const;  // from 1
};
class StaticHitThreeEventRewards : public LazyMap<std::int64_t, StaticHitThreeEventReward> {
 public:
  using LazyMap::LazyMap;
};

// The rewards of the global rankings: one milestone for each place.
class StaticHitThreeEventGlobalRewards : public LazyMap<std::int64_t, StaticMilestoneReward> {
 public:
  using LazyMap::LazyMap;
};

struct HitThreeGameSettings : ILazyContainerExtension {
  LazyObject<std::int32_t> HitThreeRequiredLevel{*this, "hit_three_required_level"};
  // Shows the points of the running event below the dice.
  LazyObject<bool> EventProgressBarEnabled{*this, "event_progress_bar_enabled"};
};

}  // namespace Zemlo
