#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Schedules a delayed call on the main thread. Thread-safe. The methods return false if the call was not scheduled.
class ICallDelayer {
 public:
  virtual ~ICallDelayer() = default;

  virtual bool TryToDelayCall(std::int32_t delayInMilliseconds, std::function<void()> actionToCall) = 0;
  virtual bool TryToDelayCallFrames(std::int32_t frames, std::function<void()> actionToCall) = 0;
};

}  // namespace Halvik
