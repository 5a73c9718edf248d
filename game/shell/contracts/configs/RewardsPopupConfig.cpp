#include "game/shell/contracts/configs/RewardsPopupConfig.h"

#include "game/flow/GameServices.h"

namespace Zemlo {

RewardsPopupConfig::RewardsPopupConfig(ItemConfigs rewards, std::string label, std::function<void()> onClose,
                                       bool delayAndExecuteRewards)
    : HomePopupConfig(std::move(onClose)),
      Rewards(std::move(rewards)),
      Label(std::move(label)),
      DelayAndExecuteRewards(delayAndExecuteRewards) {
  const auto& player = Live().Player;
  if (delayAndExecuteRewards && player) Held = std::make_shared<HeldRewards>(*player);
}

RewardsPopupConfig::RewardsPopupConfig(ItemConfigs rewards, std::string label, std::function<void()> onClose,
                                       HeldRewards held)
    : HomePopupConfig(std::move(onClose)),
      Rewards(std::move(rewards)),
      Label(std::move(label)),
      DelayAndExecuteRewards(true),
      Held(std::make_shared<HeldRewards>(std::move(held))) {}

}  // namespace Zemlo
