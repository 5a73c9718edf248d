/*
 * Ties the animated counter to one inventory item: a derived class names it through ItemId, and
 * OnStateUpdated passes that item's part of each diff on to OnReleased.
 */
#pragma once

#include <memory>

#include "parts/core/counters/InventoryUpdates.h"
#include "parts/view/counters/CounterWithAnimation.h"

namespace Parts {

// A counter for the owned amount of one item.
class InventoryItemAmountWithAnimation : public CounterWithAnimation {
 protected:
  virtual std::uint64_t ItemId() const = 0;

  std::int64_t GetValue() const override;
  // Needs the processor that Start creates, so Start has to run first.
  std::int64_t GetDelayedValue() const override { return _updateProcessor->GetDelayedAmount(ItemId()); }
  void Start() override;

 private:
  void OnStateUpdated(StateUpdate<InventoryDiff>& update) {
    OnReleased(update.Diff.Of(ItemId()), update.AnimationStart);
  }

  std::shared_ptr<PlayerInventoryUpdatesProcessor> _updateProcessor;
};

}  // namespace Parts
