#pragma once

#include <cstdint>
#include <memory>

#include "framework/staticdata/LazyMap.h"
#include "game/config/rewards/Reward.h"

namespace Zemlo {

// Granted once for a number of friends.
class StaticFriendsReward : public Bridge {
 public:
  std::int32_t Key = 0;
  std::int32_t Number = 0;  // from 1; see PlayerExtensions::FriendsRewardsTaken
  std::int32_t RequiredCount = 0;
  std::shared_ptr<Zemlo::Reward> Reward;

  void SetKey(std::int32_t key) { Key = key; }
};

class StaticFriendsRewards : public LazyMap<std::int32_t, StaticFriendsReward> {
 public:
  using LazyMap::LazyMap;

  // Return null if there is none.
  Held GetNextReward(std::uint64_t takenBits) const;
  Held GetLastReward() const;

 private:
  std::vector<Held> Ordered() const;
};

class FacebookReward : public Reward {
 public:
  Primitive<std::uint64_t> SkinId1;
  Primitive<std::uint64_t> SkinId2;

  Configs Get();
};

// Granted for connecting to Facebook, or for a number of Facebook friends who play.
class FacebookFriendsReward : public Bridge {
 public:
  std::int32_t Key = 0;
  std::int32_t No = 0;
  std::int32_t RequiredFriendsCount = 0;
  std::shared_ptr<FacebookReward> Reward;
  std::int32_t RewardNo = 0;
  Primitive<bool> IsForFbConnect;

  void SetKey(std::int32_t key) { Key = key; }
};

class FacebookFriendsRewards : public LazyMap<std::int32_t, FacebookFriendsReward> {
 public:
  using LazyMap::LazyMap;

  std::int32_t ForFbConnectRewardKey() const;  // 0 if there is none
  std::shared_ptr<FacebookReward> GetRewardForFacebookConnect() const;
  Held GetNextReward(std::uint64_t takenBits) const;
  Held GetLastReward() const;

 private:
  const IndexData<std::int32_t, bool>& _isForFbConnectIndex = AddIndex<bool>("IsForFbConnectIndex");
};

}  // namespace Zemlo
