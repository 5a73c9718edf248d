#pragma once

#include <functional>
#include <memory>
#include <string>

#include "game/shell/contracts/HeldRewards.h"
#include "game/shell/contracts/configs/HomePopupConfig.h"
#include "parts/core/items/IItemConfig.h"

namespace Zemlo {

// The counters change only when the popup closes, or immediately if it is refused. Otherwise they would show the
// rewards while the popup waits for its turn.
struct RewardsPopupConfig : HomePopupConfig {
  // Holds back what the latest update of the player changed.
  RewardsPopupConfig(ItemConfigs rewards, std::string label, std::function<void()> onClose,
                     bool delayAndExecuteRewards);
  // For rewards that came with a known answer: HeldRewards(answer).
  RewardsPopupConfig(ItemConfigs rewards, std::string label, std::function<void()> onClose, HeldRewards held);

  ItemConfigs Rewards;
  std::string Label;  // already translated
  bool DelayAndExecuteRewards;
  std::shared_ptr<HeldRewards> Held;  // null if nothing is held back
};

}  // namespace Zemlo
