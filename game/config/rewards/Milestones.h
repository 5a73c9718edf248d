#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "framework/data/Array.h"
#include "framework/staticdata/LazyMap.h"
#include "game/config/rewards/RewardConfigs.h"

// Milestone rewards, used by quests, events and rankings.

namespace Zemlo {

class MilestoneItems : public Array<std::uint64_t> {
 public:
  std::int32_t Index = 0;
  void SetIndex(std::int32_t index) { Index = index; }
};
class MilestoneItemsAmount : public Array<std::int32_t> {
 public:
  std::int32_t Index = 0;
  void SetIndex(std::int32_t index) { Index = index; }
};

// One milestone and its rewards.
struct Milestone {
  std::int32_t No = 0;  // 1-based
  std::uint64_t Threshold = 0;
  std::shared_ptr<MilestoneItems> Items;
  std::shared_ptr<MilestoneItemsAmount> ItemsAmount;
  std::uint64_t Gems = 0;
  std::uint64_t Energy = 0;
  float XpPercent = 0;
  std::uint64_t IconId = 0;

  // The result is cached, so only the first call's `taken` has an effect.
  Configs GetRewards(bool taken);

 private:
  std::optional<Configs> _rewardsCache;
};

// The rewards of all milestones, one column per kind. Columns may be missing or differ in length.
class MilestoneReward : public Bridge {
 public:
  std::shared_ptr<Array<MilestoneItems>> Items;
  std::shared_ptr<Array<MilestoneItemsAmount>> ItemsAmount;
  // Wheels may list their items here instead.
  std::shared_ptr<Array<MilestoneItems>> Skins;
  std::shared_ptr<Array<MilestoneItemsAmount>> SkinsAmount;
  std::shared_ptr<Array<std::uint64_t>> Energy;
  std::shared_ptr<Array<std::uint64_t>> Gems;
  std::shared_ptr<Array<float>> Gold;  // experience, in percent of a level
  std::shared_ptr<Array<std::uint64_t>> IconIds;

  std::int32_t Count() const { return Items ? static_cast<std::int32_t>(Items->Value().size()) : 0; }
  Configs GetRewards(std::int32_t place);  // `place` is a 1-based ranking position

  std::shared_ptr<Milestone> MakeMilestone(std::int32_t index, std::uint64_t threshold) const;

  void Clear() override;

 protected:
  void OnUpdate() override { _rewardsByIndex.clear(); }

 private:
  std::map<std::int32_t, Configs> _rewardsByIndex;
};

class StaticMilestoneReward : public Bridge {
 public:
  std::int64_t Key = 0;
  std::shared_ptr<MilestoneReward> Reward;
  std::int64_t ChestId = 0;
  std::shared_ptr<Array<std::uint64_t>> Threshold;  // points, ascending

  void SetKey(std::int64_t key) { Key = key; }

  std::uint64_t MaxPoints() const;
  std::int32_t GetMilestonesCount();
  std::shared_ptr<Milestone> GetMilestone(std::int32_t index);  // 0-based; never returns null
  Configs GetMilestoneReward(std::int32_t milestoneIndex) { return GetMilestone(milestoneIndex)->GetRewards(false); }

  // Return nullopt once the last threshold is reached.
  std::optional<std::uint64_t> NextThresholdPoints(std::uint64_t currentPoints) const;
  std::optional<std::int32_t> NextThresholdIndex(std::uint64_t currentPoints) const;
  std::uint64_t LastReachedThresholdPoints(std::uint64_t currentPoints) const;  // 0 if below the first threshold
  std::uint64_t GetLastReachedThreshold(std::uint64_t openCount) const;         // 0 if no threshold was reached

  void Clear() override;

 protected:
  void OnUpdate() override { ClearCache(); }

 private:
  void ClearCache();
  std::vector<std::uint64_t> Thresholds() const;
  bool EndsAt(std::int32_t index) const;

  std::map<std::int32_t, std::shared_ptr<Milestone>> _cache;
  std::optional<std::int32_t> _milestonesCount;
};

class StaticMilestoneRewards : public LazyMap<std::int64_t, StaticMilestoneReward> {
 public:
  using LazyMap::LazyMap;
  std::shared_ptr<StaticMilestoneReward> GetById(std::int64_t id) const { return Get(id); }
};

}  // namespace Zemlo
