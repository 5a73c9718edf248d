#pragma once

#include <functional>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Decides when to free the engine assets that are no longer used.
class IResourceCleaner {
 public:
  using OnFinished = std::function<void()>;

  virtual ~IResourceCleaner() = default;

  // Calls `onFinished`, which may be empty, when the request has been served or skipped.
  virtual void Clean(OnFinished onFinished = {}, bool force = false, bool forceResourcesUnload = false) = 0;
  virtual void PauseCleaning() = 0;
  virtual void ResumeCleaning() = 0;
  // Restarts the time limit of the wait for running asset loads.
  virtual void ResetWaitTime() = 0;
  virtual bool IsCleaning() const = 0;
};

}  // namespace Halvik
