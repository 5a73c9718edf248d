/*
 * Reads season pass tiers from static data and decides which of their rewards a player can claim.
 * StaticSeasonPass takes a season's tier ids from its index, fetches the tiers and sorts them by
 * points; the first and last tier lookups build on that list. Claim checks sit on the tier and
 * receive the player's data as an argument, so no player state is kept here.
 */
#include "game/config/season/StaticSeasonPass.h"

#include "framework/data/BoolConverter.h"

namespace Zemlo {

TYPE(SpecialTierReward, Reward) {
  Member("is_special", &SpecialTierReward::IsSpecial);
}

TYPE(SeasonPassTier, Bridge) {
  Member("no", &SeasonPassTier::No);
  Member("season_no", &SeasonPassTier::SeasonNo);
  Member("pts", &SeasonPassTier::Points);
  Member("normal", &SeasonPassTier::NormalRewards);
  Member("premium", &SeasonPassTier::PremiumRewards);
  // Separate from IsSpecial(), which reads the flag on the premium reward instead.
  Member("is_special", &SeasonPassTier::IsSpecialData);
  Member("final", &SeasonPassTier::Final).Read<BoolConverter>();
  Member("repeat_pts", &SeasonPassTier::RepeatPoints);
}

bool SeasonPassTier::HasRewards(bool premium) const {
  Reward* reward = premium ? PremiumRewards.get() : NormalRewards.get();
  return reward != nullptr && !reward->Get().empty();
}

bool SeasonPassTier::CanRewardBeClaimed(const PlayerSeasonPassData* data, bool premium) const {
  if (data == nullptr || !HasRewards(premium)) return false;
  // The final tier is judged by claim counts and skips the IsTaken check below, because one claim
  // does not use it up.
  if (Final) return (premium ? FinalPremiumRewardsToClaim(data) : FinalFreeRewardsToClaim(data)) > 0;
  if (data->IsTaken(No, premium)) return false;
  return !data->Points.IsSent() || data->Points.Value() >= Points;
}

bool SeasonPassTier::CanAnyRewardCanBeClaimed(const PlayerSeasonPassData* data, std::int64_t currentTs) const {
  // CanRewardBeClaimed does not test whether premium is active, so this has to be checked before
  // asking about the premium reward.
  return CanRewardBeClaimed(data, false) ||
         (data != nullptr && data->IsPremiumActive(currentTs) && CanRewardBeClaimed(data, true));
}

std::int32_t SeasonPassTier::RepetitionsLeft(const PlayerSeasonPassData& data, std::int32_t claimed) const {
  const std::int32_t points = data.Points.Value();
  // Besides preventing a division by zero, this stops early claims: 900 points against Points 1000
  // and RepeatPoints 200 would give -100 / 200 = 0, plus 1.
  if (!Final || RepeatPoints <= 0 || points < Points) return 0;
  // Reaching the tier is the first repetition: 1450 points with Points 1000 and RepeatPoints 200
  // give 450 / 200 = 2, plus 1, less 1 claimed, so 2.
  return (points - Points) / RepeatPoints + 1 - claimed;
}
std::int32_t SeasonPassTier::FinalFreeRewardsToClaim(const PlayerSeasonPassData* data) const {
  return data == nullptr ? 0 : RepetitionsLeft(*data, data->FinalFreeRewardsClaimed.Value());
}
std::int32_t SeasonPassTier::FinalPremiumRewardsToClaim(const PlayerSeasonPassData* data) const {
  return data == nullptr ? 0 : RepetitionsLeft(*data, data->FinalPremiumRewardsClaimed.Value());
}

const std::vector<std::int32_t>& StaticSeasonPass::GetSeasonNoTiers(std::int32_t seasonNo) const {
  return _seasonNoIndex.TryGetIndexToKeys(seasonNo);
}

StaticSeasonPass::Tiers StaticSeasonPass::Get(std::int32_t seasonNo) const {
  Tiers tiers;
  for (std::int32_t id : GetSeasonNoTiers(seasonNo)) {
    // The qualifier is needed: plain Get(id) would call this method again with the id as a season
    // number.
    if (const auto& tier = LazyMap::Get(id)) tiers.push_back(tier);
  }
  std::ranges::stable_sort(tiers, {}, [](const auto& tier) { return tier->Points; });
  return tiers;
}

std::shared_ptr<SeasonPassTier> StaticSeasonPass::GetLast(std::int32_t seasonNo) const {
  const Tiers tiers = Get(seasonNo);
  return tiers.empty() ? nullptr : tiers.back();
}

std::shared_ptr<SeasonPassTier> StaticSeasonPass::GetFirst(const PlayerSeasonPassData* playerPassData,
                                                           std::int32_t seasonNo) const {
  const Tiers tiers = Get(seasonNo);
  if (playerPassData != nullptr && playerPassData->Points.IsSent()) {
    for (const auto& tier : tiers) {
      // Strictly greater, so a player with exactly 100 points has passed the 100-point tier and
      // gets the next one.
      if (tier->Points > playerPassData->Points.Value()) return tier;
    }
  }
  return tiers.empty() ? nullptr : tiers.back();
}

}  // namespace Zemlo
