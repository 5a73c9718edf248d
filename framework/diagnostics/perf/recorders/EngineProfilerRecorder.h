#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string_view>

#include "framework/core/ILogger.h"
#include "framework/diagnostics/perf/recorders/MathHelper.h"

namespace Halvik::PerformanceMonitoring {

struct StatName {
  static constexpr std::string_view FPS = "fps";
  struct Memory {
    static constexpr std::string_view TOTAL_USED_MEMORY = "Total Used Memory";
    static constexpr std::string_view TOTAL_RESERVED_MEMORY = "Total Reserved Memory";
    static constexpr std::string_view GC_USED_MEMORY = "GC Used Memory";
    static constexpr std::string_view GC_RESERVED_MEMORY = "GC Reserved Memory";
    static constexpr std::string_view GFX_USED_MEMORY = "Gfx Used Memory";
    static constexpr std::string_view GFX_RESERVED_MEMORY = "Gfx Reserved Memory";
    static constexpr std::string_view AUDIO_USED_MEMORY = "Audio Used Memory";
    static constexpr std::string_view AUDIO_RESERVED_MEMORY = "Audio Reserved Memory";
    static constexpr std::string_view VIDEO_USED_MEMORY = "Video Used Memory";
    static constexpr std::string_view VIDEO_RESERVED_MEMORY = "Video Reserved Memory";
    static constexpr std::string_view PROFILER_USED_MEMORY = "Profiler Used Memory";
    static constexpr std::string_view PROFILER_RESERVED_MEMORY = "Profiler Reserved Memory";
    static constexpr std::string_view SYSTEM_USED_MEMORY = "System Used Memory";
  };
};

// One of the engine's counters and its most recent samples.
struct EngineCounter {
  std::string Category;
  std::string Name;
  std::function<std::optional<std::int64_t>()> Read;  // empty if the engine has no such counter
  bool IsInBytes = false;
  std::size_t Capacity = 1;
  std::deque<std::int64_t> Samples;  // oldest first

  static EngineCounter Memory(std::string_view name);
  // Returns false if the counter cannot be read.
  bool TakeSample();
};

class IValueGenerator {
 public:
  virtual ~IValueGenerator() = default;
  virtual std::int64_t GetValue(const EngineCounter& counter) const = 0;
};

struct LastValueGenerator : IValueGenerator {
  std::int64_t GetValue(const EngineCounter& counter) const override;
};

struct KilobytesValueGenerator : LastValueGenerator {
  std::int64_t GetValue(const EngineCounter& counter) const override;
};

// Samples that have not been taken yet count as 0.
struct AverageLongLastValueGenerator : IValueGenerator {
  std::int64_t GetValue(const EngineCounter& counter) const override;
};

// For a counter of frame times in nanoseconds.
struct FpsValueGenerator : AverageLongLastValueGenerator {
  std::int64_t GetValue(const EngineCounter& counter) const override;
};

// Records an engine counter at each collection. The record has no values until the counter could be read.
class EngineProfilerRecorder : public IRecorder {
 public:
  EngineProfilerRecorder(ILogger& logger, std::string group, std::string name, EngineCounter counter,
                         std::unique_ptr<IValueGenerator> generator);

  const std::string& EngineStatName() const { return _counter.Name; }

  const std::string& Group() const override { return _group; }
  const std::string& Name() const override { return _name; }
  std::string DebugInfo() const override { return _statistic.DebugInfo(_name); }
  void CollectData() override;
  RecorderData GetData() const override;
  void GetData(RecorderData& data) const override;
  bool IsValid() const override { return true; }
  void Dispose() override { _counter.Read = nullptr; }

 private:
  const std::string _group;
  const std::string _name;
  EngineCounter _counter;
  const std::unique_ptr<IValueGenerator> _generator;
  Statistic _statistic;
};

}  // namespace Halvik::PerformanceMonitoring
