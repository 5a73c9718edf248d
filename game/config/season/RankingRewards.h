#pragma once

#include "framework/staticdata/LazyMap.h"
#include "game/config/rewards/Reward.h"

namespace Zemlo {

class StaticLeagueReward : public Bridge {
 public:
  std::string Key;
  std::int32_t Division = 0;
  std::int32_t Number = 0;  // ranking position
  std::int32_t SeasonNo = 0;
  std::shared_ptr<Zemlo::Reward> Reward;

  void SetKey(std::string key) { Key = std::move(key); }
};

// Guild rewards by division and position.
class StaticLeagueRewards : public LazyMap<std::string, StaticLeagueReward> {
 public:
  static constexpr std::int32_t DefaultSeasonRewardsNo = 0;  // fallback for seasons without their own rewards

  using LazyMap::LazyMap;

  std::shared_ptr<StaticLeagueReward> GetReward(std::int32_t division, std::int32_t place, std::int32_t seasonNo) const;
};

class PlayerRankingReward : public Bridge {
 public:
  std::string Key;
  std::int32_t No = 0;  // ranking position
  std::int32_t SeasonNo = 0;
  std::shared_ptr<Zemlo::Reward> Reward;

  void SetKey(std::string key) { Key = std::move(key); }
};

class PlayerRankingRewards : public LazyMap<std::string, PlayerRankingReward> {
 public:
  static constexpr std::int32_t DefaultSeasonRewardsNo = 0;  // fallback for seasons without their own rewards

  using LazyMap::LazyMap;

  using LazyMap::Get;
  std::shared_ptr<PlayerRankingReward> Get(std::int32_t no, std::int32_t seasonNo) const;
};

}  // namespace Zemlo
