#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Calls something later on the main thread. May be asked on any thread; false when it will not be called.
class ICallDelayer {
 public:
  virtual ~ICallDelayer() = default;

  virtual bool TryToDelayCall(std::int32_t delayInMilliseconds, std::function<void()> actionToCall) = 0;
  virtual bool TryToDelayCallFrames(std::int32_t frames, std::function<void()> actionToCall) = 0;
};

}  // namespace Halvik
