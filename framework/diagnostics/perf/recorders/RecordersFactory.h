#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "framework/diagnostics/perf/recorders/CustomRecorders.h"
#include "framework/diagnostics/perf/recorders/RecorderStat.h"

namespace Halvik::PerformanceMonitoring {

enum class BuiltInRecorders {
  None = 0,
  GCMemory = 1,
  TotalEngineMemory = 2,
  GfxMemory = 4,
  AudioMemory = 8,
  VideoMemory = 16,
  ProfilerMemory = 32,
  SystemMemoryUsed = 64,
  FrameTime = 128,
};

// The group of the recorders that run for the whole session.
inline constexpr std::string_view SESSION_GROUP = "session";

struct RecordersFactory {
  RecorderContext Context;
  std::shared_ptr<ApplicationLifetime> Lifetime;

  // `enabledRecorders` is a combination of BuiltInRecorders.
  std::vector<std::shared_ptr<IRecorder>> Create(std::uint32_t enabledRecorders) const;
};

}  // namespace Halvik::PerformanceMonitoring
