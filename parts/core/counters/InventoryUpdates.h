/*
 * Defines the inventory diff, the builder that adds diffs up, and the events that carry or refer
 * to them. InventoryUpdatedEventData announces a change; a delay event with the same update number
 * holds it back from views, and an execute event lets it through. PlayerInventoryUpdatesProcessor
 * tells views how much of an item is still held back.
 */
#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "framework/data/updates/NumericalDiff.h"
#include "framework/data/updates/UpdatesProcessorBase.h"
#include "parts/core/counters/DataUpdateEvents.h"

// Item amounts can be delayed for animations, like the player's counters.

namespace Parts {

// The change in amount per item.
struct InventoryDiff {
  // Values are signed: positive for items gained, negative for items lost. An id without an entry
  // counts as unchanged.
  std::map<std::uint64_t, std::int64_t> ItemDiffs;

  InventoryDiff Reversed() const;
  InventoryDiff Merge(const InventoryDiff& other) const;
  bool IsEmpty() const;
  std::string ToString() const;
  std::int64_t Of(std::uint64_t itemId) const;

  static InventoryDiff CreateSingleItemDiff(std::uint64_t itemId, std::int64_t diff) { return {{{itemId, diff}}}; }
};

// Adds up amounts by item id, so the same id may be added repeatedly and in any order.
class InventoryDiffBuilder {
 public:
  void AddDiff(std::uint64_t itemId, std::int64_t amountDiff) {
    // Without this, the lookup below would create an entry for an item that did not change.
    if (amountDiff == 0) return;
    // A new id starts at 0, so its first amount needs no special case.
    std::int64_t& sum = _diffAccumulator[itemId];
    sum = NumericalDiff{sum}.Merge({amountDiff}).Value;
  }
  // Returns a copy, so the builder keeps its sums and can go on adding.
  InventoryDiff Build() const { return {_diffAccumulator}; }

 private:
  std::map<std::uint64_t, std::int64_t> _diffAccumulator;
};

struct InventoryUpdatedEventData : IDataUpdate<InventoryDiff> {
  using IDataUpdate::IDataUpdate;
};
struct InventoryUpdateDelay : DataUpdateDelayEventData<InventoryDiff> {
  using DataUpdateDelayEventData::DataUpdateDelayEventData;
};
struct InventoryUpdateExecute : DataUpdateExecute {
  using DataUpdateExecute::DataUpdateExecute;
};

using InventoryUpdatesProcessorBase =
    UpdatesProcessorBase<InventoryDiff, InventoryUpdatedEventData, InventoryUpdateDelay, InventoryUpdateExecute>;

class PlayerInventoryUpdatesProcessor : public InventoryUpdatesProcessorBase {
 public:
  explicit PlayerInventoryUpdatesProcessor(const std::shared_ptr<ILogger>& logger)
      : UpdatesProcessorBase(logger->GetWrapper("PLAYER_INVENTORY")) {}

  // Views subtract this from the inventory amount.
  std::int64_t GetDelayedAmount(std::uint64_t itemId) const;
};

}  // namespace Parts

// Keeps files that include this header from instantiating the processor themselves. The single
// instantiation is in InventoryUpdates.cpp, and its arguments must match these.
extern template class Halvik::UpdatesProcessorBase<Parts::InventoryDiff, Parts::InventoryUpdatedEventData,
                                                   Parts::InventoryUpdateDelay, Parts::InventoryUpdateExecute>;
