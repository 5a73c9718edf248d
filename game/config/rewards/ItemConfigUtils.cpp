/*
 * Two separate passes over a reward list: one merges entries into totals per kind, the other swaps
 * items that stand for a resource for that resource's own config. The input list is left alone,
 * but configs that need no merging or swapping are passed on as the same shared objects, so a
 * later write through the result also shows in the input.
 */
#include "game/config/rewards/ItemConfigUtils.h"

#include "engine/math/Saturated.h"
#include "framework/data/KeyTable.h"

namespace Zemlo::ItemConfigUtils {

namespace {

// Null means the type is not a resource, which tells UnwrapResources to keep the original. An
// experience item of amount 25 becomes 25 percent or 25 points, depending on the flag.
std::shared_ptr<Config> Unwrap(const ItemConfig& item, ItemType type, bool unwrapXpPercentage) {
  const auto amount = static_cast<std::uint64_t>(item.Amount);
  if (type == ItemType::Gems) return std::make_shared<GemConfig>(amount);
  if (type == ItemType::Energy) return std::make_shared<EnergyConfig>(amount);
  if (type != ItemType::Xp) return nullptr;
  if (unwrapXpPercentage) return std::make_shared<XpPercentConfig>(static_cast<float>(item.Amount));
  return std::make_shared<XpConfig>(amount);
}

}  // namespace

Configs CombineItems(const Configs& configs) {
  KeyTable<std::uint64_t, std::int64_t> amounts;
  for (const auto& config : configs) {
    const auto* item = dynamic_cast<const ItemConfig*>(config.get());
    // Entries with one id collapse into one total: amounts 3 and 4 for the same id give a single
    // item of 7.
    if (item != nullptr) AddSaturated(amounts.Obtain(item->Id), item->Amount);
  }
  Configs combined;
  for (const auto& [id, amount] : amounts) combined.push_back(std::make_shared<ItemConfig>(id, amount));
  combined.insert(combined.end(), {SumByType<XpConfig>(configs), SumByType<XpPercentConfig>(configs),
                                   SumByType<GemConfig>(configs), SumByType<EnergyConfig>(configs),
                                   SumByType<AttackPointsConfig>(configs), SumByType<SoftCurrencyConfig>(configs)});
  // SumByType gives null for a kind that does not occur, and callers expect no null entries.
  std::erase(combined, nullptr);
  for (const auto& config : configs) {
    if (dynamic_cast<const FeatureRewardConfig*>(config.get()) != nullptr) combined.push_back(config);
  }
  return combined;
}

Configs UnwrapResources(const Configs& configs, const std::map<std::uint64_t, ItemType>& resourcesBySkinId,
                        bool unwrapXpPercentage) {
  Configs unwrapped;
  for (const auto& config : configs) {
    const auto* item = dynamic_cast<const ItemConfig*>(config.get());
    // A config that is not an item gets end() too, so one test below covers both cases.
    const auto resource = item == nullptr ? resourcesBySkinId.end() : resourcesBySkinId.find(item->Id);
    auto other = resource == resourcesBySkinId.end() ? nullptr : Unwrap(*item, resource->second, unwrapXpPercentage);
    unwrapped.push_back(other ? std::move(other) : config);
  }
  return unwrapped;
}

}  // namespace Zemlo::ItemConfigUtils
