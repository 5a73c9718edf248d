#pragma once

#include <cstdint>
#include <memory>

#include "game/shell/contracts/HeldRewards.h"
#include "game/shell/contracts/configs/HomePopupConfig.h"

namespace Zemlo {

struct ChestOpeningPanelConfig : HomePopupConfig {
  // The rewards may be null. They fly to their counters when the panel closes.
  ChestOpeningPanelConfig(std::int64_t chestId, std::function<void()> onClosed, std::shared_ptr<HeldRewards> held = {})
      : HomePopupConfig(std::move(onClosed)), ChestId(chestId), Held(std::move(held)) {}

  std::int64_t ChestId;
  std::shared_ptr<HeldRewards> Held;
};

}  // namespace Zemlo
