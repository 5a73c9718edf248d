#pragma once

#include <cstdint>
#include <functional>

#include "engine/scene/Sequence.h"

namespace Halvik {

// Additional awaitables: co_await WaitForTimestamp(end, serverTime);

// Waits until the clock reaches the timestamp, polling after each interval of real time. Without a provider, waits for
// one interval.
Sequence WaitForTimestamp(std::int64_t timestamp, std::function<std::int64_t()> timestampProvider,
                          float checkIntervalSeconds = 1, std::function<void()> onUpdate = {});

// Waits until the check returns true or `waitTime` seconds of game time have passed.
Sequence WaitUntilOrForSeconds(std::function<bool()> untilCheck, float waitTime);

// Waits until the promise is resolved or rejected. Await the promise itself to get its value or exception.
template <class T>
Sequence WaitForPromise(Promise<T> promise) {
  co_await Until([&promise] { return !promise.IsPending(); });
}

}  // namespace Halvik
