#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/staticdata/LazyMap.h"
#include "game/config/rewards/Reward.h"

namespace Zemlo {

// A boss and the looks of its screens. The assets are file ids; 0 means that there is none.
class StaticBossEvent : public Bridge {
 public:
  std::int64_t Key = 0;
  std::int32_t Duration = 0;  // hours
  Primitive<std::string> Type;
  Primitive<std::int32_t> NameTagId;           // the id of a text
  Primitive<std::int32_t> GoldMultiplier;      // of ordinary attacks and blocked critical hits
  Primitive<std::int32_t> GoldCritMultiplier;  // of successful critical hits
  Primitive<std::uint64_t> SkirmishReminderPopupBackgroundAssetId;
  Primitive<std::uint64_t> PopupBackgroundAssetId;  // a bundle with an EventInfoBundle
  Primitive<std::uint64_t> LocationAssetId;         // a bundle with a BossEventLocationBundle
  Primitive<std::uint64_t> HomeIconAssetId;
  Primitive<std::uint64_t> HomeBannerAssetId;  // a bundle with a BossEventBanner
  Primitive<std::uint64_t> BossAssetId;        // a bundle with a BattleBoss
  Primitive<std::uint64_t> CritBackgroundAssetId;
  Primitive<std::uint64_t> RankingBannerAssetId;
  Primitive<std::uint64_t> RewardPopupAssetId;

  void SetKey(std::int64_t key) { Key = key; }
};
class StaticBossEvents : public LazyMap<std::int64_t, StaticBossEvent> {
 public:
  using LazyMap::LazyMap;
};

class StaticBossEventReward : public Bridge {
 public:
  std::string Key;
  std::shared_ptr<Zemlo::Reward> Reward;

  void SetKey(std::string key) { Key = std::move(key); }
};
class StaticBossEventRewards : public LazyMap<std::string, StaticBossEventReward> {
 public:
  using LazyMap::LazyMap;

  // The reward for a place, from 1. Seasons without rows of their own use those of season 0.
  Held Get(std::int32_t no, std::int32_t seasonNo) const;
  using LazyMap::Get;
};

}  // namespace Zemlo
