#pragma once

#include "framework/core/WeakEvent.h"

namespace Halvik {

// Reports application pause, focus and quit events. Handlers are held weakly and run on the main thread in the order
// they were added.
class IApplicationController {
 public:
  virtual ~IApplicationController() = default;

  virtual void AddOnApplicationQuit(const WeakEventHandler<Empty>& eventHandler) = 0;
  virtual void AddOnApplicationPause(const WeakEventHandler<bool>& eventHandler) = 0;
  virtual void AddOnApplicationFocus(const WeakEventHandler<bool>& eventHandler) = 0;

  virtual void NotifyApplicationPaused(bool paused) = 0;
  virtual void NotifyApplicationFocused(bool focused) = 0;
};

}  // namespace Halvik
