/*
 * Takes readings at the start and end of one stretch of the run and turns them into a printable
 * report. Start stores memory and battery values and opens two recorders in the monitor; End
 * closes them, reads memory and battery again and fills the data. The state only moves forward,
 * and a call out of turn logs an error and changes nothing. Without a monitor the report is still
 * made, with the battery values but no timing or memory.
 */
#include "framework/diagnostics/perf/Benchmark.h"

#include "engine/base/Enum.h"
#include "engine/base/Format.h"
#include "framework/core/FindService.h"
#include "framework/diagnostics/perf/PerformanceMonitor.h"

namespace Halvik::PerformanceMonitoring {

ENUM(BenchmarkState, Waiting, Running, Finished);

namespace {

// Takes a fraction, so 0.853 gives "85.3%".
std::string PercentText(std::optional<float> share) {
  return share ? Format("{0:F1}%", *share * 100) : "Unknown";
}

// Positive when memory was freed: 5000 at the start and 5600 at the end give -600. If either
// reading is missing there is no difference, rather than a misleading one against zero.
std::optional<std::int64_t> Decrease(const RecorderData& start, const RecorderData& end) {
  return start.Last && end.Last ? std::optional(*start.Last - *end.Last) : std::nullopt;
}

}  // namespace

void BatteryState::CollectStartData() {
  const BatteryReading battery = DeviceMeters::Battery();
  StartStatus = battery.Status;
  StartBatteryLevel = battery.Level;
}

void BatteryState::CollectEndData() {
  const BatteryReading battery = DeviceMeters::Battery();
  EndStatus = battery.Status;
  EndBatteryLevel = battery.Level;
}

// The change is end minus start, the opposite direction to the memory differences: from 0.80 to
// 0.75 prints as "-5.0%".
std::string BatteryState::ToString() const {
  const auto change =
      StartBatteryLevel && EndBatteryLevel ? std::optional(*EndBatteryLevel - *StartBatteryLevel) : std::nullopt;
  return Format(
      "Battery Start Status: {0}\nBattery End Status: {1}\nBattery Level at Start: {2}\nBattery Level at End: {3}\n"
      "Battery Level Change: {4}",
      StartStatus ? Engine::NameOf(*StartStatus) : "", EndStatus ? NameOf(*EndStatus) : "",
      PercentText(StartBatteryLevel), PercentText(EndBatteryLevel), PercentText(change));
}

std::string BenchmarkData::ToString() const {
  return Format(
      "BENCHMARK name: {0} \n\nduration: {1} [ms]\nFPS avg: {2} [f/s]\nFPS min: {3} [f/s]\nFPS max: {4} [f/s]\n"
      "GC used diff: {5} [kB]\nGC reserved diff: {6} [kB]\nEngine used diff: {7} [kB]\nEngine reserved diff: {8} [kB]\n"
      "System used diff: {9} [kB]\n\nDEVICE:\n{10}\n\nBATTERY:\n{11}\n",
      Name, NumberText(Duration), NumberText(FpsAvg), NumberText(FpsMin), NumberText(FpsMax), NumberText(GcUsedDiff),
      NumberText(GcReservedDiff), NumberText(EngineUsedDiff), NumberText(EngineReservedDiff),
      NumberText(SystemUsedDiff), DeviceData ? DeviceData->ToString() : "", Battery.ToString());
}

// The results of the getters can be ignored, because a record that was not filled has no Last
// value and Decrease then returns nullopt.
Benchmark::Memory Benchmark::ReadMemory() {
  Memory memory;
  if (const auto* monitor = FindService<IPerformanceMonitor>()) {
    monitor->GetGCMemoryData(memory.GcUsed, memory.GcReserved);
    monitor->GetEngineMemoryData(memory.EngineUsed, memory.EngineReserved);
    monitor->GetSystemMemoryData(memory.SystemUsed);
  }
  return memory;
}

void Benchmark::Start() {
  if (_state != BenchmarkState::Waiting) {
    Services::Log()->Error(Format("cannot start benchmark {0}, current state: {1}", _name, Engine::NameOf(_state)));
    return;
  }
  _state = BenchmarkState::Running;
  _memoryAtStart = ReadMemory();
  _battery.CollectStartData();
  if (auto* monitor = FindService<IPerformanceMonitor>()) {
    // Both stay null if the benchmark's name has characters that the monitor forbids in a group.
    // Memory and battery are measured all the same.
    _fps = monitor->BeginFPS(Group(), "fps");
    _duration = monitor->BeginDuration(Group(), "duration");
  }
}

void Benchmark::End() {
  if (_state != BenchmarkState::Running) {
    Services::Log()->Error(Format("cannot finish benchmark {0}, current state: {1}", _name, Engine::NameOf(_state)));
    return;
  }
  _state = BenchmarkState::Finished;
  // The stat must end before its data is read, so that the data covers this stretch.
  const auto finish = [](const std::shared_ptr<IRecorderStat>& stat) {
    if (stat) stat->End();
    return stat ? stat->GetData() : RecorderData();
  };
  // The recorders are closed before memory and battery are read, which keeps the cost of those
  // readings out of the duration.
  const RecorderData fps = finish(_fps);
  const RecorderData duration = finish(_duration);
  const Memory memory = ReadMemory();
  _battery.CollectEndData();
  // Device data is not part of the interface, so it is left out for any other implementation.
  const auto* monitor = dynamic_cast<const PerformanceMonitor*>(FindService<IPerformanceMonitor>());
  _data = {.Name = _name,
           .Duration = duration.Last,
           .FpsAvg = fps.Avg,
           .FpsMin = fps.Min,
           .FpsMax = fps.Max,
           .GcUsedDiff = Decrease(_memoryAtStart.GcUsed, memory.GcUsed),
           .GcReservedDiff = Decrease(_memoryAtStart.GcReserved, memory.GcReserved),
           .EngineUsedDiff = Decrease(_memoryAtStart.EngineUsed, memory.EngineUsed),
           .EngineReservedDiff = Decrease(_memoryAtStart.EngineReserved, memory.EngineReserved),
           .SystemUsedDiff = Decrease(_memoryAtStart.SystemUsed, memory.SystemUsed),
           .DeviceData = monitor != nullptr ? monitor->GetDeviceData() : std::nullopt,
           .Battery = _battery};
}

}  // namespace Halvik::PerformanceMonitoring
