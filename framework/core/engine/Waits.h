#pragma once

#include <cstdint>
#include <functional>

#include "engine/scene/Sequence.h"

namespace Halvik {

// Waits beside the engine's own: co_await WaitForTimestamp(end, serverTime);

// Until the clock has reached the timestamp. It is asked once in each interval of real time, first after one interval;
// without a clock one interval is all.
Sequence WaitForTimestamp(std::int64_t timestamp, std::function<std::int64_t()> timestampProvider,
                          float checkIntervalSeconds = 1, std::function<void()> onUpdate = {});

// Until the check says so, or so many seconds of game time have passed.
Sequence WaitUntilOrForSeconds(std::function<bool()> untilCheck, float waitTime);

// Until the promise is settled, either way. To wait for its value, or to get its error thrown, await the promise
// itself.
template <class T>
Sequence WaitForPromise(Promise<T> promise) {
  co_await Until([&promise] { return !promise.IsPending(); });
}

}  // namespace Halvik
