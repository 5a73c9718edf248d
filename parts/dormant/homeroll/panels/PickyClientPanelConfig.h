/*
 * Carries a picky client's order and the number of its slot to the panel; the order is shared and
 * read-only, not copied.
 */
#pragma once

#include <cstdint>
#include <memory>

#include "framework/ui/panels/PanelSettings.h"
#include "parts/dormant/cooking/model/data/PlayerMiniGames.h"

namespace Parts {

struct PickyClientPanelConfig : PanelConfig {
  PickyClientPanelConfig(std::int32_t slotId, std::shared_ptr<const Parts::PickySlot> order)
      : SlotId(slotId), PickySlot(std::move(order)) {}
  std::int32_t SlotId;  // from 1
  std::shared_ptr<const Parts::PickySlot> PickySlot;
};

}  // namespace Parts
