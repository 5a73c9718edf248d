/*
 * Pairs each range of places in a global ranking with its reward and sorts the pairs by best
 * place.
 */
#include "game/seasons/rankings/model/GlobalRewards.h"

#include <algorithm>

namespace Zemlo {

TYPE(RankingPlaceRange, Bridge) {
  ByPosition();
  Member("min", &RankingPlaceRange::Min);
  Member("max", &RankingPlaceRange::Max);
}
TYPE(GlobalRewards, Bridge) {
  Member("place", &GlobalRewards::Places);
  Member("reward", &GlobalRewards::Reward);
}

std::vector<GlobalRewards::PlaceRewards> GlobalRewards::GetRewardsSorted() const {
  std::vector<PlaceRewards> rewards;
  if (!Places || !Reward) return rewards;
  std::int32_t milestone = 0;
  for (const auto& range : Places->Value()) {
    // Milestones count from 1 and advance for null ranges too. If the second of three ranges is
    // null, the third still gets milestone 3.
    ++milestone;
    if (range) rewards.emplace_back(range, Reward->GetRewards(milestone));
  }
  std::ranges::stable_sort(rewards, {}, [](const PlaceRewards& one) { return one.first->Min; });
  return rewards;
}

}  // namespace Zemlo
