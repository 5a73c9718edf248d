#pragma once

#include <vector>

#include "framework/core/IApplicationController.h"

namespace Halvik {

// Forwards the engine's application events to the services.
class ApplicationController : public IApplicationController, public Tracked {
 public:
  // Adds a persistent scene object that receives pause and focus events.
  ApplicationController();

  void AddOnApplicationQuit(const WeakEventHandler<Empty>& eventHandler) override;
  void AddOnApplicationPause(const WeakEventHandler<bool>& eventHandler) override;
  void AddOnApplicationFocus(const WeakEventHandler<bool>& eventHandler) override;

  void NotifyApplicationPaused(bool paused) override;
  void NotifyApplicationFocused(bool focused) override;

 private:
  void NotifyApplicationQuitting();

  // Not a WeakEvent: every handler must run even if an earlier one throws, because settings are saved on quit.
  std::vector<WeakEventHandler<Empty>> _quitHandlers;
  WeakEvent<bool> _pauseEvent;
  WeakEvent<bool> _focusEvent;
};

}  // namespace Halvik
