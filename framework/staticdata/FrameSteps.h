#pragma once

#include <functional>

#include "engine/base/Promise.h"

namespace Halvik {

// Work that would hold up a frame: calls `step` once a frame until it answers false. The first call happens at once.
// What a step throws ends the work and rejects the promise, as does a game without a runner for it.
Promise<> RunInSteps(std::function<bool()> step);

}  // namespace Halvik
