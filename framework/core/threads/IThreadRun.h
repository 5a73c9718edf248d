#pragma once

#include <cstdint>
#include <stop_token>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Halvik {

// One run of a background action: the action waits through it, others wake or stop it. `debugInfo` tells the watchdog
// what the action was doing last. Safe on any thread; once the action has ended nothing of this touches its thread.
class IThreadRun {
 public:
  virtual ~IThreadRun() = default;

  // Sleeps until Resume, which may have come before. False once the run is shut down.
  virtual bool Wait(std::string_view debugInfo = {}) = 0;
  // The same, but for so long at most.
  virtual bool Wait(std::int32_t milliseconds, std::string_view debugInfo = {}) = 0;
  virtual void Resume(std::string_view debugInfo = {}) = 0;
  virtual void Shutdown() = 0;

  // Between these two the action does not count as running.
  virtual void NetworkRequestWait() = 0;
  virtual void NetworkRequestResume() = 0;

  virtual bool IsShutdown() const = 0;
  virtual std::string LastDebugInfo() const = 0;
  virtual bool IsWaitingForNetwork() const = 0;
  virtual std::stop_token CancellationToken() const = 0;
  virtual std::int32_t ThreadNumber() const = 0;
};

}  // namespace Halvik
