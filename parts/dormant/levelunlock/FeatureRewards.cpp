/*
 * Looks up and orders the rewards that are tied to player levels. Sorting and searching both work
 * on the list from GetAll, and the search compares by FeatureName, which turns a missing reward
 * into an empty name.
 */
#include "parts/dormant/levelunlock/FeatureRewards.h"

#include <algorithm>

namespace Parts {

TYPE(FeatureReward, Bridge) {
  Member("reward", &FeatureReward::Reward);
  Member("rlvl", &FeatureReward::RequiredLevel);
  Member("a1", &FeatureReward::FeatureIconId);
}

std::string_view FeatureReward::FeatureName() const {
  return Reward ? std::string_view(Reward->Feature.Value()) : std::string_view();
}

std::uint64_t FeatureReward::GetFeatureIconId() const {
  return FeatureName().empty() ? 0 : FeatureIconId;
}

std::vector<std::shared_ptr<FeatureReward>> FeatureRewards::GetAllSorted() const {
  auto rewards = GetAll();
  // A stable sort leaves rewards of equal level in the order of GetAll.
  std::ranges::stable_sort(rewards, {}, &FeatureReward::RequiredLevel);
  return rewards;
}

std::shared_ptr<FeatureReward> FeatureRewards::Find(std::string_view featureName) const {
  // Rewards without a feature have an empty name, so an empty search would otherwise match the
  // first of them.
  if (featureName.empty()) return nullptr;
  const auto rewards = GetAll();
  const auto found = std::ranges::find(rewards, featureName, &FeatureReward::FeatureName);
  return found == rewards.end() ? nullptr : *found;
}

}  // namespace Parts
