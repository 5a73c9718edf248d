#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>

#include "framework/core/threads/IDispatcher.h"
#include "framework/core/threads/IThreadRun.h"

namespace Halvik {

using BackgroundAction = std::function<void(IDispatcher& dispatcher, IThreadRun& run)>;

// Runs actions on background threads.
class IBackgroundWorker {
 public:
  virtual ~IBackgroundWorker() = default;

  virtual const std::shared_ptr<IDispatcher>& Dispatcher() const = 0;

  // Starts the action on a pool thread. Returns null if the application is quitting. An action that runs longer than
  // `maxDurationMs` without waiting is reported (0 uses the monitor's default). Exceptions are logged in the next
  // frame.
  virtual std::shared_ptr<IThreadRun> TryExecuteOnBackgroundThread(BackgroundAction action, std::string_view name,
                                                                   std::int32_t maxDurationMs = 0,
                                                                   bool canBeClosedOnTimesUp = false) = 0;
};

}  // namespace Halvik
