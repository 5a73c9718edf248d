#include "framework/diagnostics/perf/recorders/EngineProfilerRecorder.h"

#include <numeric>

#include "engine/app/DeviceMeters.h"
#include "engine/base/Format.h"

namespace Halvik::PerformanceMonitoring {

EngineCounter EngineCounter::Memory(std::string_view name) {
  EngineCounter counter{.Category = "Memory", .Name = std::string(name), .IsInBytes = true};
  if (name == StatName::Memory::TOTAL_USED_MEMORY) counter.Read = DeviceMeters::HeapUsedBytes;
  if (name == StatName::Memory::TOTAL_RESERVED_MEMORY) counter.Read = DeviceMeters::HeapReservedBytes;
  if (name == StatName::Memory::SYSTEM_USED_MEMORY) counter.Read = DeviceMeters::ResidentBytes;
  return counter;
}

bool EngineCounter::TakeSample() {
  const std::optional<std::int64_t> value = Read ? Read() : std::nullopt;
  if (!value) return false;
  Samples.push_back(*value);
  if (Samples.size() > Capacity) Samples.pop_front();
  return true;
}

std::int64_t LastValueGenerator::GetValue(const EngineCounter& counter) const {
  return counter.Samples.empty() ? 0 : counter.Samples.back();
}

std::int64_t KilobytesValueGenerator::GetValue(const EngineCounter& counter) const {
  return LastValueGenerator::GetValue(counter) / (counter.IsInBytes ? 1024 : 1);
}

std::int64_t AverageLongLastValueGenerator::GetValue(const EngineCounter& counter) const {
  if (counter.Capacity == 0) return 0;
  const double sum = std::accumulate(counter.Samples.begin(), counter.Samples.end(), 0.0);
  return static_cast<std::int64_t>(sum / static_cast<double>(counter.Capacity));
}

std::int64_t FpsValueGenerator::GetValue(const EngineCounter& counter) const {
  const auto nanoseconds = static_cast<double>(AverageLongLastValueGenerator::GetValue(counter));
  return nanoseconds == 0 ? 0 : static_cast<std::int64_t>(1000 / (nanoseconds / 1e6));
}

EngineProfilerRecorder::EngineProfilerRecorder(ILogger& logger, std::string group, std::string name,
                                               EngineCounter counter, std::unique_ptr<IValueGenerator> generator)
    : _group(std::move(group)), _name(std::move(name)), _counter(std::move(counter)), _generator(std::move(generator)) {
  logger.Info(Format("creating profiler recorder: {0} category: {1} capacity: {2}", _counter.Name, _counter.Category,
                     _counter.Capacity));
}

void EngineProfilerRecorder::CollectData() {
  if (!_counter.TakeSample()) return;
  if (const std::int64_t value = _generator->GetValue(_counter); value != 0) MathHelper::MinMaxAvg(value, _statistic);
}

RecorderData EngineProfilerRecorder::GetData() const {
  if (_statistic.Count == 0) return {};
  return {.Min = _statistic.Min, .Max = _statistic.Max, .Avg = _statistic.Avg};
}

void EngineProfilerRecorder::GetData(RecorderData& data) const {
  if (_statistic.Count > 0) _statistic.Fill(data);
  data.Name = _name;
}

}  // namespace Halvik::PerformanceMonitoring
