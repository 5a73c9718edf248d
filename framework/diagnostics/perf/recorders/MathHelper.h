#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <utility>

#include "framework/diagnostics/perf/recorders/IRecorder.h"

namespace Halvik::PerformanceMonitoring {

struct Statistic {
  std::int64_t Min = 0;
  std::int64_t Max = 0;
  std::int64_t Avg = 0;
  std::int64_t Last = 0;
  std::int32_t Count = 0;

  void Fill(RecorderData& data) const;
  std::string DebugInfo(const std::string& name) const;
};

// Integer statistics. All divisions truncate towards zero.
struct MathHelper {
  // Adds a value. A stored minimum or maximum of 0 counts as unset. On overflow the average stays and the count drops.
  static void MinMaxAvg(std::int64_t value, Statistic& statistic);
  // Adds a value to an average of `count` values. Returns false and leaves the average on overflow.
  static bool Increment(std::int64_t value, std::int64_t& avg, std::int32_t count);
  // Averages (value, weight) pairs. Returns 0 if the weights add up to 0.
  static std::int64_t WeightedAverage(std::span<const std::pair<std::int64_t, std::int64_t>> pairs);
};

}  // namespace Halvik::PerformanceMonitoring
