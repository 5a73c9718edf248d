#pragma once

#include <map>

#include "game/config/items/ItemType.h"
#include "game/config/rewards/Config.h"

namespace Zemlo::ItemConfigUtils {

// The rewards added up by kind, for summaries: items first, then experience, gems, energy ..., then features.
Configs CombineItems(const Configs& configs);

// All configs of one kind in one; none when there is none.
template <class T>
std::shared_ptr<T> SumByType(const Configs& configs) {
  std::shared_ptr<T> sum;
  for (const auto& config : configs) {
    const auto one = std::dynamic_pointer_cast<T>(config);
    if (one) sum = sum ? std::static_pointer_cast<T>(sum->Add(one.get())) : one;
  }
  return sum;
}

// Items that stand for gems, energy or experience become these.
Configs UnwrapResources(const Configs& configs, const std::map<std::uint64_t, ItemType>& resourcesBySkinId,
                        bool unwrapXpPercentage);

}  // namespace Zemlo::ItemConfigUtils
