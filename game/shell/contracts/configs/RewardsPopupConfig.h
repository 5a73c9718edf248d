#pragma once

#include <functional>
#include <string>

#include "framework/ui/panels/PanelSettings.h"
#include "parts/core/items/IItemConfig.h"

namespace Zemlo {

struct RewardsPopupConfig : PanelConfig {
  RewardsPopupConfig(ItemConfigs rewards, std::string label, std::function<void()> onClose, bool delayAndExecuteRewards)
      : Rewards(std::move(rewards)),
        Label(std::move(label)),
        OnClose(std::move(onClose)),
        DelayAndExecuteRewards(delayAndExecuteRewards) {}

  ItemConfigs Rewards;
  std::string Label;  // already translated
  std::function<void()> OnClose;
  bool DelayAndExecuteRewards;  // holds the counters back until the popup closes
};

}  // namespace Zemlo
