#pragma once

#include <cstdint>
#include <functional>

#include "engine/scene/Sequence.h"

namespace Zemlo {

// Keeps a text such as "5 minutes ago" current.
class AgeTimer {
 public:
  AgeTimer() = default;
  AgeTimer(const AgeTimer&) = delete;
  AgeTimer& operator=(const AgeTimer&) = delete;
  ~AgeTimer() { Stop(); }

  // Runs the action once, when the age of `timestamp` reaches the next full minute. Never runs for anything that is
  // more than a day old. Replaces an earlier schedule.
  void Schedule(std::int64_t timestamp, std::function<void()> update);
  void Stop();

 private:
  static constexpr std::int64_t MINUTE_IN_SECONDS = 60;
  static constexpr std::int64_t DAY_IN_SECONDS = 86400;

  SequenceHandle _update;
};

}  // namespace Zemlo
