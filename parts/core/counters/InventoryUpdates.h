#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "framework/data/updates/UpdatesProcessorBase.h"

// The same for the amounts of items as for the player's counters: see PlayerStats.h.

namespace Parts {

// By how much the amount of each item changed.
struct InventoryDiff {
  std::map<std::uint64_t, std::int64_t> ItemDiffs;

  InventoryDiff Reversed() const;
  InventoryDiff Merge(const InventoryDiff& other) const;
  bool IsEmpty() const;
  std::string ToString() const;
  std::int64_t Of(std::uint64_t itemId) const;

  static InventoryDiff CreateSingleItemDiff(std::uint64_t itemId, std::int64_t diff) { return {{{itemId, diff}}}; }
};

struct InventoryUpdatedEventData : IDataUpdate<InventoryDiff> {
  using IDataUpdate::IDataUpdate;
};
struct InventoryUpdateDelay : IDataDelay<InventoryDiff> {
  explicit InventoryUpdateDelay(std::int32_t updateNumber, std::optional<float> autoExecuteDelayTime = {},
                                InventoryDiff substituteDiff = {})
      : IDataDelay({updateNumber}, std::move(substituteDiff), autoExecuteDelayTime) {}
};
struct InventoryUpdateExecute : IDataExecute {
  explicit InventoryUpdateExecute(std::int32_t updateNumber, std::optional<Vector2> animationStart = {})
      : IDataExecute({updateNumber}, animationStart) {}
  explicit InventoryUpdateExecute(std::vector<std::int32_t> updateNumbers, std::optional<Vector2> animationStart = {})
      : IDataExecute(std::move(updateNumbers), animationStart) {}
};

using InventoryUpdatesProcessorBase =
    UpdatesProcessorBase<InventoryDiff, InventoryUpdatedEventData, InventoryUpdateDelay, InventoryUpdateExecute>;

class PlayerInventoryUpdatesProcessor : public InventoryUpdatesProcessorBase {
 public:
  explicit PlayerInventoryUpdatesProcessor(const std::shared_ptr<ILogger>& logger)
      : UpdatesProcessorBase(logger->GetWrapper("PLAYER_INVENTORY")) {}

  // A view shows the amount in the inventory without this.
  std::int64_t GetDelayedAmount(std::uint64_t itemId) const;
};

}  // namespace Parts

extern template class Halvik::UpdatesProcessorBase<Parts::InventoryDiff, Parts::InventoryUpdatedEventData,
                                                   Parts::InventoryUpdateDelay, Parts::InventoryUpdateExecute>;
