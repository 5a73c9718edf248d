#pragma once

#include "engine/base/Promise.h"

namespace Halvik {

// Initializes the engine's online services. There are none on desktop, so initialization completes in the next frame.
class EngineServicesWrapper {
 public:
  // Only the first call has an effect. Requires the coroutine runner.
  void Initialize();
  // Resolves whether or not initialization succeeded.
  const Promise<>& OnEngineServicesInitialized() const { return _initialized; }

 private:
  Promise<> _initialized;
  bool _isStarted = false;
};

}  // namespace Halvik
