#pragma once

#include <map>

#include "game/config/items/ItemType.h"
#include "game/config/rewards/RewardConfigs.h"

namespace Zemlo::ItemConfigUtils {

// Sums rewards by kind, for summaries. Order: items, resources (experience, gems, energy, ...), features.
Configs CombineItems(const Configs& configs);

// Returns the sum of all configs of type T, or null if there are none.
template <class T>
std::shared_ptr<T> SumByType(const Configs& configs) {
  std::shared_ptr<T> sum;
  for (const auto& config : configs) {
    const auto one = std::dynamic_pointer_cast<T>(config);
    if (one) sum = sum ? std::static_pointer_cast<T>(sum->Add(one.get())) : one;
  }
  return sum;
}

// Replaces items that represent gems, energy or experience with the matching resource configs.
Configs UnwrapResources(const Configs& configs, const std::map<std::uint64_t, ItemType>& resourcesBySkinId,
                        bool unwrapXpPercentage);

}  // namespace Zemlo::ItemConfigUtils
