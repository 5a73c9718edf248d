#pragma once

#include "engine/base/Promise.h"
#include "framework/core/ServiceLocator.h"

namespace Halvik {

// Resolves on the main thread after the current call has returned, as the answers of a phone's services do.
inline Promise<> NextTick() {
  const Promise<> tick;
  Services::Core()->Dispatcher->TryExecuteOnMainThreadAsync([tick] { tick.Resolve(); });
  return tick;
}

}  // namespace Halvik
