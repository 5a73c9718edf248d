/*
 * Feeds a counter from the player's inventory: GetValue reads the current amount from the model,
 * while the processor created in Start reports changes to OnStateUpdated.
 */
#include "parts/view/counters/InventoryItemAmountWithAnimation.h"

#include "engine/base/Type.h"
#include "parts/core/contracts/PlayerContracts.h"
#include "parts/core/controller/PartsContainer.h"

namespace Parts {

TYPE(InventoryItemAmountWithAnimation, CounterWithAnimation) {}

void InventoryItemAmountWithAnimation::Start() {
  _updateProcessor = std::make_shared<PlayerInventoryUpdatesProcessor>(Services::Log());
  _updateProcessor->OnStateUpdatedEvent().Subscribe(this, &InventoryItemAmountWithAnimation::OnStateUpdated);
}

std::int64_t InventoryItemAmountWithAnimation::GetValue() const {
  const auto inventory = PartsContainer::GetModelAdapter().Gameplay().PlayerInventory();
  // A missing inventory or an item that is not in it counts as 0.
  const auto item = inventory ? inventory->GetItem(ItemId()) : nullptr;
  return item ? item->ItemAmount() : 0;
}

}  // namespace Parts
