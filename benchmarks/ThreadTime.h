#pragma once

#include <algorithm>
#include <ctime>

#include <fmt/format.h>

#include "benchmarks/Bench.h"

namespace Bench {

// What this thread has worked, so that the load of the machine does not count.
inline double ThreadSeconds() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// What a small fixed task takes at this moment. A processor is up to twice as slow while another one shares its core,
// for seconds at a time, so times that were measured at different moments compare only in relation to this.
inline double SecondsOfFixedTask() {
  double best = 1e9;
  for (int round = 0; round < 5; ++round) {
    const double before = ThreadSeconds();
    std::size_t length = 0;
    for (int number = 0; number < 1000; ++number) length += fmt::format("{} {}", number, "text").size();
    Use(length);
    best = std::min(best, ThreadSeconds() - before);
  }
  return best;
}

}  // namespace Bench
