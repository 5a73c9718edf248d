#pragma once

#include <functional>

#include "game/shell/contracts/configs/HomePopupConfig.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// A popup that opens by itself over the home screen. The next one waits for the config's close action.
class HomePopup : public GamePanel {
 public:
  using Config = HomePopupConfig;
};

// Decides whether its home popup has something to show.
class HomePopupOpener : public Component {
 public:
  virtual void Setup(std::function<void()> refreshAction) { RefreshAction = std::move(refreshAction); }
  // Calls `onOpen` exactly once, with true if the popup was shown or queued. Only then `onClose` runs when it ends.
  virtual void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) = 0;
  virtual bool CanOpenDuringTutorial() const { return false; }

 protected:
  std::function<void()> RefreshAction;  // asks all openers again
};

}  // namespace Zemlo
