/*
 * Turns reward data stored in columns into one object per milestone and finds where a score stands
 * among the thresholds. A milestone index picks the same row from each column, and a missing
 * column counts as zero or null. Milestones, their rewards and the milestone count are built on
 * demand and cached, and the caches kept on the data objects are emptied by Clear and OnUpdate so
 * that they follow the columns.
 */
#include "game/config/rewards/Milestones.h"

#include <algorithm>

#include "framework/core/Services.h"
#include "framework/staticdata/StaticData.h"

namespace Zemlo {

TYPE(MilestoneReward, Bridge) {
  Member("items", &MilestoneReward::Items);
  Member("items_amount", &MilestoneReward::ItemsAmount);
  Member("skins", &MilestoneReward::Skins);
  Member("skins_amount", &MilestoneReward::SkinsAmount);
  Member("energy", &MilestoneReward::Energy);
  Member("gems", &MilestoneReward::Gems);
  // Despite its name, this member feeds Milestone::XpPercent.
  Member("xp_pct", &MilestoneReward::Gold);
  Member("assets", &MilestoneReward::IconIds);
}
TYPE(StaticMilestoneReward, Bridge) {
  Member("reward", &StaticMilestoneReward::Reward);
  Member("s", &StaticMilestoneReward::ChestId);
  Member("ths", &StaticMilestoneReward::Threshold);
}

namespace {

const Data::StaticGroup<StaticMilestoneRewards> questRewards("static_questrewards");

// Covers only a missing column, which gives a default value such as 0 or a null pointer. An index
// past the end is left to Array::Get.
template <class T>
auto At(const std::shared_ptr<Array<T>>& column, std::int32_t index) {
  return column ? column->Get(index) : typename Array<T>::Held{};
}
// A missing column passes for any count, so it does not keep EndsAt from reporting the end.
template <class T>
bool IsAsLong(const std::shared_ptr<Array<T>>& column, std::int32_t count) {
  return !column || std::ssize(column->Value()) == count;
}

}  // namespace

Configs Milestone::GetRewards(bool taken) {
  // The caller gets a copy of the list, but the configs in it are shared with the cache.
  if (_rewardsCache) return *_rewardsCache;
  Configs rewards;
  const auto count = Items ? static_cast<std::int32_t>(Items->Value().size()) : 0;
  for (std::int32_t at = 0; at < count; ++at) {
    // The index still advances past an empty slot, which keeps ids and amounts aligned. Items 5,
    // 0, 9 with amounts 2, 3 give item 5 twice and item 9 once, as the third slot has no amount.
    if (Items->Get(at) == 0) continue;
    const bool hasAmount = ItemsAmount && at < std::ssize(ItemsAmount->Value());
    rewards.push_back(std::make_shared<ItemConfig>(Items->Get(at), hasAmount ? ItemsAmount->Get(at) : 1));
  }
  if (Gems != 0) rewards.push_back(std::make_shared<GemConfig>(Gems));
  if (Energy != 0) rewards.push_back(std::make_shared<EnergyConfig>(Energy));
  if (XpPercent > 0) rewards.push_back(std::make_shared<XpPercentConfig>(XpPercent));
  for (const auto& reward : rewards) reward->IsTaken = taken;
  _rewardsCache = rewards;
  return rewards;
}

std::shared_ptr<Milestone> MilestoneReward::MakeMilestone(std::int32_t index, std::uint64_t threshold) const {
  auto milestone = std::make_shared<Milestone>();
  milestone->No = index + 1;
  milestone->Threshold = threshold;
  // A skins row takes precedence over the items row of the same index. The amounts are chosen by
  // the same rule but on their own, so each falls back separately.
  milestone->Items = Skins && Skins->Get(index) ? Skins->Get(index) : At(Items, index);
  milestone->ItemsAmount = SkinsAmount && SkinsAmount->Get(index) ? SkinsAmount->Get(index) : At(ItemsAmount, index);
  milestone->Gems = At(Gems, index);
  milestone->Energy = At(Energy, index);
  milestone->XpPercent = At(Gold, index);
  milestone->IconId = At(IconIds, index);
  return milestone;
}

Configs MilestoneReward::GetRewards(std::int32_t place) {
  if (place < 1) return {};
  // The map is keyed by 0-based index, so place 1 is stored under 0. The rewards are built only
  // when the key is new; the milestone itself is thrown away, which is why its threshold can be 0.
  const auto [rewards, isNew] = _rewardsByIndex.try_emplace(place - 1);
  if (isNew) rewards->second = MakeMilestone(place - 1, 0)->GetRewards(false);
  return rewards->second;
}

void MilestoneReward::Clear() {
  Bridge::Clear();
  // These rewards were built from the old columns and must go with them.
  _rewardsByIndex.clear();
}

void StaticMilestoneReward::Clear() {
  Bridge::Clear();
  ClearCache();
}

// Milestones and their count both derive from Reward and Threshold, so they are dropped together.
void StaticMilestoneReward::ClearCache() {
  _cache.clear();
  _milestonesCount.reset();
}

std::vector<std::uint64_t> StaticMilestoneReward::Thresholds() const {
  return Threshold ? Threshold->Value() : std::vector<std::uint64_t>();
}
std::uint64_t StaticMilestoneReward::MaxPoints() const {
  const auto thresholds = Thresholds();
  // The last entry is the maximum only because thresholds ascend.
  return thresholds.empty() ? 0 : thresholds.back();
}

// Returns true if the reward data ends before this milestone.
bool StaticMilestoneReward::EndsAt(std::int32_t index) const {
  // The test is for equal length, so GetMilestonesCount calls it with each index in turn from 0.
  // Energy, gems and experience columns are not consulted.
  return !Reward ||
         (IsAsLong(Reward->Skins, index) && IsAsLong(Reward->SkinsAmount, index) && IsAsLong(Reward->Items, index) &&
          IsAsLong(Reward->ItemsAmount, index) && IsAsLong(Reward->IconIds, index));
}

// Counts thresholds up to the first zero or the end of the reward data. Thresholds 10, 20, 0 with
// three reward rows give 2; thresholds 10, 20, 30 with two rows also give 2, but log a warning.
std::int32_t StaticMilestoneReward::GetMilestonesCount() {
  if (_milestonesCount) return *_milestonesCount;
  std::int32_t count = 0;
  for (const std::uint64_t threshold : Thresholds()) {
    if (EndsAt(count)) {
      Services::Log()->Warning("Invalid data in static_milestonerewards");
      break;
    }
    if (threshold == 0) break;
    ++count;
  }
  _milestonesCount = count;
  return count;
}

std::shared_ptr<Milestone> StaticMilestoneReward::GetMilestone(std::int32_t index) {
  // A reference into the map, so the assignment below fills the cache entry itself.
  std::shared_ptr<Milestone>& milestone = _cache[index];
  if (milestone) return milestone;
  // Without reward data the milestone still gets its number and threshold. Being const, this
  // object lets the conditional below yield a reference, so Reward is not copied.
  const MilestoneReward none;
  milestone = (Reward ? *Reward : none).MakeMilestone(index, At(Threshold, index));
  return milestone;
}

std::optional<std::int32_t> StaticMilestoneReward::NextThresholdIndex(std::uint64_t currentPoints) const {
  const auto thresholds = Thresholds();
  // This also covers an empty list, whose maximum is 0. Past this point the last threshold is
  // above the score, so the search below cannot fail.
  if (currentPoints >= MaxPoints()) return {};
  // The comparison is strict: with thresholds 10, 20, 30, a score of 20 has reached the second one
  // and yields index 2.
  const auto next = std::ranges::find_if(thresholds, [&](std::uint64_t points) { return points > currentPoints; });
  return static_cast<std::int32_t>(next - thresholds.begin());
}
std::optional<std::uint64_t> StaticMilestoneReward::NextThresholdPoints(std::uint64_t currentPoints) const {
  const auto next = NextThresholdIndex(currentPoints);
  // An index exists only if Threshold does, so it needs no null check here.
  return next ? std::optional(Threshold->Get(*next)) : std::nullopt;
}

std::uint64_t StaticMilestoneReward::LastReachedThresholdPoints(std::uint64_t currentPoints) const {
  return currentPoints < At(Threshold, 0) ? 0 : GetLastReachedThreshold(currentPoints);
}
std::uint64_t StaticMilestoneReward::GetLastReachedThreshold(std::uint64_t openCount) const {
  std::uint64_t last = 0;
  for (const std::uint64_t threshold : Thresholds()) {
    // The scan does not stop early, so the last match wins: 25 points against 10, 20, 30 give 20.
    if (threshold <= openCount) last = threshold;
  }
  return last;
}

}  // namespace Zemlo
