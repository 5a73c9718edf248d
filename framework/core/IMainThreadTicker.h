#pragma once

#include "engine/base/Namespaces.h"

namespace Halvik {

// Called once per frame on the main thread, in the order of registration.
class IMainThreadTicker {
 public:
  virtual ~IMainThreadTicker() = default;
  virtual void Tick() = 0;
};

}  // namespace Halvik
