/*
 * Looks up stages by index or by address and sums up their bonuses. Both percentage methods build
 * on GetBonusesFloat, so a stage that has not ended counts as 0 in them.
 */
#include "parts/dormant/clicker/model/stage/CollectionOfStages.h"

#include <numeric>

namespace Parts::ClickerMiniGames {

// Returning null outside the range lets the current index stand at -1 or run past the end.
std::shared_ptr<IStageGameBase> CollectionOfStages::GetStage(std::int32_t index) const {
  return index < 0 || index >= StagesCount() ? nullptr : _collection[static_cast<std::size_t>(index)];
}

std::int32_t CollectionOfStages::GetStageIndex(const IStageGameBase& stage) const {
  const auto found = std::ranges::find(_collection, &stage, &std::shared_ptr<IStageGameBase>::get);
  return found == _collection.end() ? -1 : static_cast<std::int32_t>(found - _collection.begin());
}

std::vector<float> CollectionOfStages::GetBonusesFloat() const {
  std::vector<float> bonuses;
  for (const auto& stage : _collection) bonuses.push_back(stage->IsEnded() ? stage->Bonus() : 0);
  return bonuses;
}

std::vector<std::int32_t> CollectionOfStages::GetBonuses() const {
  std::vector<std::int32_t> percents;
  for (const float bonus : GetBonusesFloat()) {
    percents.push_back(static_cast<std::int32_t>(std::clamp(bonus, 0.0f, 1.0f) * 100));
  }
  return percents;
}

std::int32_t CollectionOfStages::GetBonusAvg() const {
  const std::vector<float> bonuses = GetBonusesFloat();
  const float sum = std::accumulate(bonuses.begin(), bonuses.end(), 0.0f);
  // The first case also covers an empty collection, which would divide by zero. Bonuses of 0.5, 1
  // and 0 give 50.
  return sum <= 0 ? 0 : static_cast<std::int32_t>(sum / static_cast<float>(bonuses.size()) * 100);
}

}  // namespace Parts::ClickerMiniGames
