#pragma once

#include "engine/base/Promise.h"

namespace Halvik {

// The start of the engine's online services, for whoever must not begin before it is over. A desktop has none of them,
// so it is over in the next frame.
class EngineServicesWrapper {
 public:
  // Only the first call acts; needs the sequence runner.
  void Initialize();
  // Resolves however the start went.
  const Promise<>& OnEngineServicesInitialized() const { return _initialized; }

 private:
  Promise<> _initialized;
  bool _isStarted = false;
};

}  // namespace Halvik
