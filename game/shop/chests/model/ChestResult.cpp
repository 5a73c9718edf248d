/*
 * Reads the rewards of the last opening from the "chest_result" member of the live data and turns
 * them into configurations to show. An update with rewards resets Consumed, and Claim sets it
 * again.
 */
#include "game/shop/chests/model/ChestResult.h"

#include "framework/data/RootMembers.h"

namespace Zemlo {

static const Data::RootMember<ChestResult> ChestResultMember("chest_result");

TYPE(ChestReward, Reward) {
  Member("idx", &ChestReward::RewardIndex);
  Member("dupen", &ChestReward::EnergyFromDuplicate);
}

// Does not look at Consumed itself: a second call returns the same rewards, so callers have to
// check the flag first.
Configs ChestResult::Claim() {
  Consumed = true;
  Configs rewards;
  for (const auto& reward : Value()) {
    if (!reward) continue;
    for (const auto& config : Reward::GetAll(*reward, reward->IsDuplicate())) {
      rewards.push_back(std::static_pointer_cast<Config>(config));
    }
  }
  return rewards;
}

std::uint64_t ChestResult::GetEnergyFromDuplicates() const {
  std::uint64_t energy = 0;
  for (const auto& reward : Value()) {
    if (reward) energy += reward->EnergyFromDuplicate.Value();
  }
  return energy;
}

std::vector<std::shared_ptr<IWheelReward>> ChestResult::GetAllRewards() const {
  return {Value().begin(), Value().end()};
}

}  // namespace Zemlo
