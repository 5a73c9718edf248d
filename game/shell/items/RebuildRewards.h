#pragma once

#include "framework/ui/lists/slots/Slots.h"
#include "game/shell/items/ItemSpawner.h"

namespace Zemlo {

// Fills a list of ItemSpawner slots, one for each config.
template <class TConfigs>
void RebuildRewards(Slots& slots, const TConfigs& rewards) {
  slots.RebuildSlots<ItemSpawner>(static_cast<int>(rewards.size()), [&](ItemSpawner& slot, int index) {
    slot.Setup(rewards[static_cast<std::size_t>(index)]);
  });
}

}  // namespace Zemlo
