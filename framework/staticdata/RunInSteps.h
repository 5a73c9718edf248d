#pragma once

#include <functional>

#include "engine/base/Promise.h"

namespace Halvik {

// Spreads work over frames: calls `step` immediately, then once per frame until it returns false. The promise is
// rejected if a step throws or there is no coroutine runner.
Promise<> RunInSteps(std::function<bool()> step);

}  // namespace Halvik
