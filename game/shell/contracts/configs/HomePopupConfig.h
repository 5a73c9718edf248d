#pragma once

#include <functional>

#include "framework/ui/panels/PanelSettings.h"

namespace Zemlo {

// For the popups that open by themselves over the home screen. Those with arguments derive their config from it.
struct HomePopupConfig : PanelConfig {
  explicit HomePopupConfig(std::function<void()> onClose = {}) : OnClose(std::move(onClose)) {}

  std::function<void()> OnClose;  // runs once, however the popup ends
  bool NeedsHomeScreen = false;   // set by PanelsManager::EnqueueHomePopup
};

}  // namespace Zemlo
