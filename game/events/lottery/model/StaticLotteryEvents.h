#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/staticdata/LazyContainer.h"
#include "framework/staticdata/LazyMap.h"
#include "game/config/rewards/Milestones.h"
#include "game/config/rewards/Reward.h"
#include "game/seasons/rankings/model/GlobalRewards.h"

namespace Zemlo {

class StaticChest;

// A row of chests. One of them completes the stage.
class StaticLotteryEventStage : public Bridge {
 public:
  std::int32_t Index = 0;
  std::uint16_t ChestsAmount = 0;  // at most 64
  std::shared_ptr<Reward> Rewards;

  void SetIndex(std::int32_t index) { Index = index; }

  Configs GetRewards() const { return Rewards ? Rewards->Get() : Configs(); }
};

// The assets are file ids; 0 means that there is none.
class StaticLotteryEvent : public Bridge {
 public:
  std::uint32_t Key = 0;
  Primitive<std::string> NameTag;
  std::shared_ptr<Array<StaticLotteryEventStage>> Stages;
  std::int64_t ChestId = 0;  // what the board's chests can contain
  std::uint64_t KeyId = 0;   // the item that opens a chest
  bool IsUnlimited = false;  // repeats the last stage
  std::uint64_t HomeIconAssetId = 0;
  std::uint64_t MainBackgroundAssetId = 0;
  std::uint64_t EventScoreAssetId = 0;
  std::uint64_t FinishedBackgroundAssetId = 0;
  std::uint64_t OpenAnimationAssetId = 0;       // a bundle with a LotterySlotStateBundle
  std::int64_t UnlimitedMultiOfferGroupId = 0;  // sells keys when the key offers are sold out
  bool RandomChestSelection = false;
  std::uint32_t GlobalRankingRewardsId = 0;
  std::uint32_t GroupRankingRewardsId = 0;
  Primitive<std::string> ChestTintColorHex;

  void SetKey(std::uint32_t key) { Key = key; }

  std::int32_t StagesCount() const { return Stages ? static_cast<std::int32_t>(Stages->Value().size()) : 0; }
  // From 1. Past the last stage, an unlimited event returns the last one and any other null.
  std::shared_ptr<StaticLotteryEventStage> GetStage(std::int32_t stageNo) const;
};
class StaticLotteryEvents : public LazyMap<std::uint32_t, StaticLotteryEvent> {
 public:
  using LazyMap::LazyMap;
};

// The rewards of a ranking group, by place.
class StaticLotteryEventReward : public Bridge {
 public:
  std::uint32_t Key = 0;
  std::shared_ptr<MilestoneReward> RewardRanking;

  void SetKey(std::uint32_t key) { Key = key; }
};
class StaticLotteryEventGroupRewards : public LazyMap<std::uint32_t, StaticLotteryEventReward> {
 public:
  using LazyMap::LazyMap;
};
class StaticLotteryEventGlobalRewards : public LazyMap<std::uint32_t, GlobalRewards> {
 public:
  using LazyMap::LazyMap;
};

struct LotteryGameSettings : ILazyContainerExtension {
  LazyObject<std::uint64_t> LotteryKeyToEnergy{*this, "lottery_key_to_energy"};  // for a key left at the end
};

namespace StaticChestExtensions {

// The amounts of one item that a chest of each stage can contain.
using StageQuantities = std::vector<std::int64_t>;
// One entry for each item in the chest's preview.
std::vector<StageQuantities> StagesItemQuantities(const StaticChest& chest);

}  // namespace StaticChestExtensions

}  // namespace Zemlo
