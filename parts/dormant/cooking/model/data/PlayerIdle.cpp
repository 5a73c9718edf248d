/*
 * Binds the idle production data to its keys and sums up what the home slots gave in the last
 * collection. The totals share one walk over the collected items and are computed afresh on each
 * call, so they follow the data without any cache to reset.
 */
#include "parts/dormant/cooking/model/data/PlayerIdle.h"

#include "parts/core/items/ItemConfig.h"
#include "parts/core/items/ItemsUtils.h"

namespace Parts {

TYPE(PlayerIdleSlot, Bridge) {
  Member("cnt", &PlayerIdleSlot::RewardCount);
  Member("d_ts", &PlayerIdleSlot::EndTimestamp);
  Member("exp_ts", &PlayerIdleSlot::ExpireTimestamp);
  Member("un", &PlayerIdleSlot::Unlocked);
}
TYPE(PlayerIdleSlotWithRecipe, PlayerIdleSlot) {
  Member("r", &PlayerIdleSlotWithRecipe::RecipeId);
}
TYPE(PlayerIdle, Bridge) {
  Member("home_slots", &PlayerIdle::HomeSlots);
  Member("battle_slots", &PlayerIdle::BattleSlots);
  Member("last_collect_home", &PlayerIdle::LastCollectHomeTimestamp);
  Member("last_collect_battle", &PlayerIdle::LastCollectBattleTimestamp);
  Member("limit_home", &PlayerIdle::HomeLimit);
}
TYPE(PlayerIdleCollectItem, Bridge) {
  Member("no", &PlayerIdleCollectItem::SlotId);
  Member("rec_id", &PlayerIdleCollectItem::RecipeId);
  Member("cnt", &PlayerIdleCollectItem::CollectCount);
  Member("pts", &PlayerIdleCollectItem::Points);
  Member("rw", &PlayerIdleCollectItem::Rewards);
}
TYPE(PlayerIdleCollect, Bridge) {
  Member("home", &PlayerIdleCollect::HomeCollect);
}
TYPE(StartingRewardsAdded, CoreReward) {}

namespace {

// The visitor gets a reference, so the checks for a missing list and for null entries live here
// alone. With no list nothing is visited, and the callers return 0 or an empty list.
template <class F>
void ForEachCollected(const PlayerIdleCollect& collect, F&& visit) {
  if (!collect.HomeCollect) return;
  for (const auto& item : collect.HomeCollect->Value()) {
    if (item) visit(*item);
  }
}

}  // namespace

std::uint64_t PlayerIdleCollect::GetHomeTotalPoints() const {
  std::uint64_t sum = 0;
  ForEachCollected(*this, [&](const auto& item) { sum += static_cast<std::uint64_t>(item.Points); });
  return sum;
}

std::uint64_t PlayerIdleCollect::GetHomeTotalDishCollected() const {
  std::uint64_t sum = 0;
  ForEachCollected(*this, [&](const auto& item) { sum += static_cast<std::uint64_t>(item.CollectCount); });
  return sum;
}

ItemConfigs PlayerIdleCollect::GetHomeDishCollected() const {
  ItemConfigs dishes;
  ForEachCollected(*this, [&](const auto& item) {
    // A slot with no recipe or no dishes gives no entry: recipe 7 with a count of 0 is left out,
    // with a count of 3 it becomes one entry of 3.
    if (item.RecipeId == 0 || item.CollectCount <= 0) return;
    // Entries are not merged, so two slots with the same recipe give two of them.
    dishes.push_back(std::make_shared<ItemConfig>(item.RecipeId, item.CollectCount));
  });
  return dishes;
}

ItemConfigs PlayerIdleCollect::GetHomeAdditionalRewards() const {
  ItemConfigs rewards;
  ForEachCollected(*this, [&](const auto& item) {
    if (!item.Rewards) return;
    const ItemConfigs& more = item.Rewards->GetAllItems();
    // The lists are copied into one first, so that CombineItems gets the items of all slots
    // together and the stored rewards stay as they are.
    rewards.insert(rewards.end(), more.begin(), more.end());
  });
  return ItemsUtils::CombineItems(rewards);
}

}  // namespace Parts
