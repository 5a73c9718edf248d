#pragma once

#include <cstdint>
#include <stop_token>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Halvik {

// A thread-safe handle to one run of a background action. The action waits on it; other threads resume or stop it.
// `debugInfo` records the last activity for the watchdog. After the action returns, the handle no longer affects the
// thread.
class IThreadRun {
 public:
  virtual ~IThreadRun() = default;

  // Blocks until Resume is called; an earlier Resume also counts. Returns false once the run is shut down.
  virtual bool Wait(std::string_view debugInfo = {}) = 0;
  // Like Wait, with a timeout.
  virtual bool Wait(std::int32_t milliseconds, std::string_view debugInfo = {}) = 0;
  virtual void Resume(std::string_view debugInfo = {}) = 0;
  virtual void Shutdown() = 0;

  // Time between these two calls does not count as running time.
  virtual void NetworkRequestWait() = 0;
  virtual void NetworkRequestResume() = 0;

  virtual bool IsShutdown() const = 0;
  virtual std::string LastDebugInfo() const = 0;
  virtual bool IsWaitingForNetwork() const = 0;
  virtual std::stop_token CancellationToken() const = 0;
  virtual std::int32_t ThreadNumber() const = 0;
};

}  // namespace Halvik
