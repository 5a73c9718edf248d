#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>

#include "engine/app/DeviceMeters.h"
#include "framework/diagnostics/perf/session/DeviceData.h"

namespace Halvik::PerformanceMonitoring {

struct BatteryState {
  std::optional<BatteryStatus> StartStatus;
  std::optional<BatteryStatus> EndStatus;
  std::optional<float> StartBatteryLevel;  // from 0 to 1
  std::optional<float> EndBatteryLevel;

  void CollectStartData();
  void CollectEndData();
  std::string ToString() const;
};

struct BenchmarkData {
  std::string Name;
  std::optional<float> Duration;  // in milliseconds
  std::optional<float> FpsAvg;
  std::optional<float> FpsMin;
  std::optional<float> FpsMax;
  // Kilobytes at the start minus kilobytes at the end.
  std::optional<std::int64_t> GcUsedDiff;
  std::optional<std::int64_t> GcReservedDiff;
  std::optional<std::int64_t> EngineUsedDiff;
  std::optional<std::int64_t> EngineReservedDiff;
  std::optional<std::int64_t> SystemUsedDiff;
  std::optional<PerformanceMonitoring::DeviceData> DeviceData;
  BatteryState Battery;

  std::string ToString() const;
};

enum class BenchmarkState { Waiting, Running, Finished };

// Measures one stretch of the run: duration, frame rate, and the change of memory and battery. It runs once.
class Benchmark {
 public:
  explicit Benchmark(std::string name) : _name(std::move(name)) {}

  void Start();
  void End();

  BenchmarkState State() const { return _state; }
  const std::optional<BenchmarkData>& Data() const { return _data; }  // set by End
  std::string Group() const { return "benchmark_" + _name; }

 private:
  struct Memory {
    RecorderData GcUsed, GcReserved, EngineUsed, EngineReserved, SystemUsed;
  };
  static Memory ReadMemory();

  const std::string _name;
  BenchmarkState _state = BenchmarkState::Waiting;
  std::shared_ptr<IRecorderStat> _fps;
  std::shared_ptr<IRecorderStat> _duration;
  Memory _memoryAtStart;
  BatteryState _battery;
  std::optional<BenchmarkData> _data;
};

}  // namespace Halvik::PerformanceMonitoring
