/*
 * Binds the friend reward tables to static data and picks the reward that a player can work
 * towards next. Callers pass a 64-bit mask of rewards already taken, and the search returns the
 * first entry whose bit is clear, or null when none is left. The Facebook table also holds an
 * entry for connecting an account, which its search for the next reward leaves out.
 */
#include "game/guilds/friends/FriendsRewards.h"

#include <algorithm>

#include "framework/staticdata/StaticData.h"

namespace Zemlo {

TYPE(StaticFriendsReward, Bridge) {
  Member("no", &StaticFriendsReward::Number);
  Member("req_cnt", &StaticFriendsReward::RequiredCount);
  Member("reward", &StaticFriendsReward::Reward);
}
TYPE(FacebookReward, Reward) {
  Member("skin1", &FacebookReward::SkinId1);
  Member("skin2", &FacebookReward::SkinId2);
}
TYPE(FacebookFriendsReward, Bridge) {
  Member("No", &FacebookFriendsReward::No);
  Member("required_friends_count", &FacebookFriendsReward::RequiredFriendsCount);
  Member("reward", &FacebookFriendsReward::Reward);
  Member("no", &FacebookFriendsReward::RewardNo);
  Member("for_fb_conn", &FacebookFriendsReward::IsForFbConnect);
}

static const Data::StaticGroup<StaticFriendsRewards> friendsRewards("static_friendsrewards");
static const Data::StaticGroup<FacebookFriendsRewards> facebookFriendsRewards("static_facebookfriendsreward");

namespace {

// Reward 1 is bit 0 and reward 64 is bit 63, so a mask of 5 (binary 101) means that 1 and 3 are
// taken and 2 is not. The range check keeps the shift valid; a number outside it reads as not
// taken.
bool IsTaken(std::uint64_t takenBits, std::int32_t number) {
  return number >= 1 && number <= 64 && (takenBits >> (number - 1) & 1) != 0;
}

}  // namespace

std::vector<StaticFriendsRewards::Held> StaticFriendsRewards::Ordered() const {
  std::vector<Held> rewards = GetAll();
  // Being stable, the sort leaves rewards with equal numbers in table order.
  std::ranges::stable_sort(rewards, {}, [](const Held& reward) { return reward->Number; });
  return rewards;
}

StaticFriendsRewards::Held StaticFriendsRewards::GetNextReward(std::uint64_t takenBits) const {
  const std::vector<Held> rewards = Ordered();
  const auto next =
      std::ranges::find_if(rewards, [&](const Held& reward) { return !IsTaken(takenBits, reward->Number); });
  return next == rewards.end() ? nullptr : *next;
}

StaticFriendsRewards::Held StaticFriendsRewards::GetLastReward() const {
  const std::vector<Held> rewards = Ordered();
  return rewards.empty() ? nullptr : rewards.back();
}

Configs FacebookReward::Get() {
  Configs configs = Reward::Get();
  for (const std::uint64_t skin : {SkinId1.Value(), SkinId2.Value()}) {
    // A zero id means no skin, so between zero and two items follow the base configs, each with
    // this reward's own duplicate flag.
    if (skin == 0) continue;
    configs.push_back(std::make_shared<ItemConfig>(skin, 1));
    configs.back()->Duplicate = IsDuplicate();
  }
  return configs;
}

// Older data has no index column.
std::int32_t FacebookFriendsRewards::ForFbConnectRewardKey() const {
  // An unknown index count is treated as zero and leads to the scan below. Both ways yield 0 when
  // no entry is flagged.
  if (RemoteIndexCount().value_or(0) > 0) return _isForFbConnectIndex.IndexToKey(true).value_or(0);
  const std::vector<Held> rewards = GetAll();
  const auto found = std::ranges::find_if(rewards, [](const Held& reward) { return reward->IsForFbConnect.Value(); });
  return found == rewards.end() ? 0 : (*found)->Key;
}

std::shared_ptr<FacebookReward> FacebookFriendsRewards::GetRewardForFacebookConnect() const {
  const Held& reward = Get(ForFbConnectRewardKey());
  return reward ? reward->Reward : nullptr;
}

FacebookFriendsRewards::Held FacebookFriendsRewards::GetNextReward(std::uint64_t takenBits) const {
  const std::int32_t connectKey = ForFbConnectRewardKey();
  for (const Held& reward : GetAll()) {
    // The mask is tested against RewardNo, not No. Entries are tried in table order, without the
    // sorting that StaticFriendsRewards does.
    if (reward->Key != connectKey && !IsTaken(takenBits, reward->RewardNo)) return reward;
  }
  return nullptr;
}

FacebookFriendsRewards::Held FacebookFriendsRewards::GetLastReward() const {
  const std::vector<Held> rewards = GetAll();
  return rewards.empty() ? nullptr : rewards.back();
}

}  // namespace Zemlo
