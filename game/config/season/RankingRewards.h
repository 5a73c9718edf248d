#pragma once

#include "framework/staticdata/LazyMap.h"
#include "game/config/rewards/Reward.h"

namespace Zemlo {

// Those of season 0 are for every season that has none of its own.
inline constexpr std::int32_t DefaultSeasonRewardsNo = 0;

class StaticLeagueReward : public Bridge {
 public:
  std::string Key;
  std::int32_t Division = 0;
  std::int32_t Number = 0;  // the place
  std::int32_t SeasonNo = 0;
  std::shared_ptr<Zemlo::Reward> Reward;

  void SetKey(std::string key) { Key = std::move(key); }
};

// For guilds, by division and place.
class StaticLeagueRewards : public LazyMap<std::string, StaticLeagueReward> {
 public:
  using LazyMap::LazyMap;

  std::shared_ptr<StaticLeagueReward> GetReward(std::int32_t division, std::int32_t place, std::int32_t seasonNo) const;
};

class PlayerRankingReward : public Bridge {
 public:
  std::string Key;
  std::int32_t No = 0;  // the place
  std::int32_t SeasonNo = 0;
  std::shared_ptr<Zemlo::Reward> Reward;

  void SetKey(std::string key) { Key = std::move(key); }
};

class PlayerRankingRewards : public LazyMap<std::string, PlayerRankingReward> {
 public:
  using LazyMap::LazyMap;

  std::shared_ptr<PlayerRankingReward> GetReward(std::int32_t no, std::int32_t seasonNo) const;
};

}  // namespace Zemlo
