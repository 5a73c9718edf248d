/*
 * Builds two waits on the engine's awaitables: one polls a given clock, the other checks a
 * condition against a deadline.
 */
#include "framework/core/engine/Waits.h"

#include "engine/frame/Time.h"

namespace Halvik {

Sequence WaitForTimestamp(std::int64_t timestamp, std::function<std::int64_t()> timestampProvider,
                          float checkIntervalSeconds, std::function<void()> onUpdate) {
  // Waits before the first check, so even a timestamp already in the past takes one interval.
  do {
    co_await RealSeconds(checkIntervalSeconds);
    if (onUpdate) onUpdate();
  } while (timestampProvider && timestampProvider() < timestamp);
}

Sequence WaitUntilOrForSeconds(std::function<bool()> untilCheck, float waitTime) {
  const double end = Time::Now() + waitTime;
  co_await Until([&untilCheck, end] { return (untilCheck && untilCheck()) || Time::Now() >= end; });
}

}  // namespace Halvik
