/*
 * Implements the arithmetic on inventory diffs and the sum of the delayed changes for one item.
 * Merging goes through InventoryDiffBuilder, so both operands are added up by item id.
 */
#include "parts/core/counters/InventoryUpdates.h"

template class Halvik::UpdatesProcessorBase<Parts::InventoryDiff, Parts::InventoryUpdatedEventData,
                                            Parts::InventoryUpdateDelay, Parts::InventoryUpdateExecute>;

namespace Parts {

InventoryDiff InventoryDiff::Reversed() const {
  InventoryDiff reversed = *this;
  for (auto& [id, diff] : reversed.ItemDiffs) diff = NumericalDiff{diff}.Reversed().Value;
  return reversed;
}

// Amounts that cancel out stay as zero entries: {7: 5} merged with {7: -5} gives {7: 0}. Callers
// that need them gone must erase them.
InventoryDiff InventoryDiff::Merge(const InventoryDiff& other) const {
  InventoryDiffBuilder both;
  for (const InventoryDiff* one : {this, &other}) {
    for (const auto& [id, diff] : one->ItemDiffs) both.AddDiff(id, diff);
  }
  return both.Build();
}

bool InventoryDiff::IsEmpty() const {
  // True for no entries and also for entries that are all zero, as Merge can leave them.
  return std::ranges::all_of(ItemDiffs, [](const auto& item) { return item.second == 0; });
}

std::string InventoryDiff::ToString() const {
  std::string text;
  for (const auto& [id, diff] : ItemDiffs) {
    text += Format("{0}\titemId: {1}, diff: {2}", text.empty() ? "" : "\n", id, diff);
  }
  return text;
}

std::int64_t InventoryDiff::Of(std::uint64_t itemId) const {
  const auto item = ItemDiffs.find(itemId);
  return item == ItemDiffs.end() ? 0 : item->second;
}

std::int64_t PlayerInventoryUpdatesProcessor::GetDelayedAmount(std::uint64_t itemId) const {
  std::int64_t amount = 0;
  // Delayed changes of +3 and +2 give 5, so a view with 10 in the inventory shows 5.
  for (const InventoryDiff& diff : DelayedUpdates()) amount += diff.Of(itemId);
  return amount;
}

}  // namespace Parts
