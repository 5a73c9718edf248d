#pragma once

#include <chrono>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Measures work, always with the real clock.
class Stopwatch {
 public:
  double Ms() const { return std::chrono::duration<double, std::milli>(Clock::now() - _start).count(); }

 private:
  using Clock = std::chrono::steady_clock;
  Clock::time_point _start = Clock::now();
};

}  // namespace Halvik
