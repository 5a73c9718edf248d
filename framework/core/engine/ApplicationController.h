#pragma once

#include <vector>

#include "framework/core/IApplicationController.h"

namespace Halvik {

// Hands the engine's notices on to the services.
class ApplicationController : public IApplicationController, public Tracked {
 public:
  // Puts an object into the scene that hears of pause and focus, and stays.
  ApplicationController();

  void AddOnApplicationQuit(const WeakEventHandler<Empty>& eventHandler) override;
  void AddOnApplicationPause(const WeakEventHandler<bool>& eventHandler) override;
  void AddOnApplicationFocus(const WeakEventHandler<bool>& eventHandler) override;

  void NotifyApplicationPaused(bool paused) override;
  void NotifyApplicationFocused(bool focused) override;

 private:
  void NotifyApplicationQuitting();

  // No event: each one must hear of the end, whatever the one before him throws. Settings are saved there.
  std::vector<WeakEventHandler<Empty>> _quitHandlers;
  WeakEvent<bool> _pauseEvent;
  WeakEvent<bool> _focusEvent;
};

}  // namespace Halvik
