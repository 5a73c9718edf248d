/*
 * Builds the rewards popup's arguments together with the hold on the counters. Copies of the
 * config share one hold, and destroying the last owner releases whatever is still held.
 */
#include "game/shell/contracts/configs/RewardsPopupConfig.h"

#include "game/flow/GameServices.h"

namespace Zemlo {

RewardsPopupConfig::RewardsPopupConfig(ItemConfigs rewards, std::string label, std::function<void()> onClose,
                                       bool delayAndExecuteRewards)
    : HomePopupConfig(std::move(onClose)),
      Rewards(std::move(rewards)),
      Label(std::move(label)),
      DelayAndExecuteRewards(delayAndExecuteRewards) {
  // Reads the member, because the parameter has been moved from. With the flag set, Held is not
  // null even if no reward has a counter.
  if (delayAndExecuteRewards) Held = std::make_shared<HeldRewards>(HeldRewards::Pushed(Rewards));
}

RewardsPopupConfig::RewardsPopupConfig(ItemConfigs rewards, std::string label, std::function<void()> onClose,
                                       HeldRewards held)
    : HomePopupConfig(std::move(onClose)),
      Rewards(std::move(rewards)),
      Label(std::move(label)),
      DelayAndExecuteRewards(true),
      Held(std::make_shared<HeldRewards>(std::move(held))) {}

}  // namespace Zemlo
