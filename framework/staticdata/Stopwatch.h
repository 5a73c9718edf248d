#pragma once

#include <chrono>
#include <cstdint>

#include "engine/stepping/DeviceClock.h"

namespace Halvik {

// Measures elapsed time.
class Stopwatch {
 public:
  double Ms() const { return std::chrono::duration<double, std::milli>(DeviceClock::Steady() - _start).count(); }

 private:
  std::chrono::steady_clock::time_point _start = DeviceClock::Steady();
};

// A call count and the total time taken.
struct TimingStats {
  std::int32_t Count = 0;
  double Ms = 0;
};

}  // namespace Halvik
