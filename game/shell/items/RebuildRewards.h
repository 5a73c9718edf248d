#pragma once

#include "framework/ui/lists/slots/Slots.h"
#include "game/shell/items/ItemSpawner.h"

namespace Zemlo {

// Fills a list of ItemSpawner slots, one for each config.
template <class TConfigs>
void RebuildRewards(Slots& slots, const TConfigs& rewards) {
  slots.RebuildSlots<ItemSpawner>(rewards, [](ItemSpawner& slot, const auto& reward) { slot.Setup(reward); });
}

}  // namespace Zemlo
