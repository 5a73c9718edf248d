#pragma once

#include <chrono>
#include <cstdint>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Measures elapsed time with the real clock.
class Stopwatch {
 public:
  double Ms() const { return std::chrono::duration<double, std::milli>(Clock::now() - _start).count(); }

 private:
  using Clock = std::chrono::steady_clock;
  Clock::time_point _start = Clock::now();
};

// A call count and the total time taken.
struct TimingStats {
  std::int32_t Count = 0;
  double Ms = 0;
};

}  // namespace Halvik
