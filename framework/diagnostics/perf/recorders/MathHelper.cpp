#include "framework/diagnostics/perf/recorders/MathHelper.h"

#include <algorithm>

#include "engine/base/Format.h"

namespace Halvik::PerformanceMonitoring {

void Statistic::Fill(RecorderData& data) const {
  data.Min = Min;
  data.Max = Max;
  data.Avg = Avg;
  data.Count = Count;
  data.Last = Last;
}

std::string Statistic::DebugInfo(const std::string& name) const {
  return Format("{0}: min={1} max={2} avg={3} c={4}", name, Min, Max, Avg, Count);
}

void MathHelper::MinMaxAvg(std::int64_t value, Statistic& statistic) {
  constexpr std::int32_t CountDropOnOverflow = 100;
  const bool isFirst = statistic.Count == 0;
  statistic.Last = value;
  statistic.Max = isFirst || statistic.Max == 0 ? value : std::max(statistic.Max, value);
  statistic.Min = isFirst || statistic.Min == 0 ? value : std::min(statistic.Min, value);
  const bool fits = Increment(value, statistic.Avg, statistic.Count);
  statistic.Count = fits ? statistic.Count + 1 : std::max(1, statistic.Count - CountDropOnOverflow);
}

bool MathHelper::Increment(std::int64_t value, std::int64_t& avg, std::int32_t count) {
  std::int64_t sum = 0;
  if (__builtin_mul_overflow(avg, count, &sum) || __builtin_add_overflow(sum, value, &sum)) return false;
  avg = sum / (std::int64_t{count} + 1);
  return true;
}

std::int64_t MathHelper::WeightedAverage(std::span<const std::pair<std::int64_t, std::int64_t>> pairs) {
  std::int64_t sum = 0;
  std::int64_t weights = 0;
  for (const auto& [value, weight] : pairs) {
    sum += value * weight;
    weights += weight;
  }
  return weights == 0 ? 0 : sum / weights;
}

}  // namespace Halvik::PerformanceMonitoring
