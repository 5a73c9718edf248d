#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>

#include "framework/core/threads/IDispatcher.h"
#include "framework/core/threads/IThreadRun.h"

namespace Halvik {

using BackgroundAction = std::function<void(IDispatcher& dispatcher, IThreadRun& run)>;

// The way out of the main thread.
class IBackgroundWorker {
 public:
  virtual ~IBackgroundWorker() = default;

  virtual const std::shared_ptr<IDispatcher>& Dispatcher() const = 0;

  // Starts the action on a thread of the pool; none once the application quits. An action that runs for more than
  // `maxDurationMs` without waiting is reported (0: the monitor's own limit). What it throws is logged in the next
  // frame.
  virtual std::shared_ptr<IThreadRun> TryExecuteOnBackgroundThread(BackgroundAction action, std::string_view name,
                                                                   std::int32_t maxDurationMs = 0,
                                                                   bool canBeClosedOnTimesUp = false) = 0;
};

}  // namespace Halvik
