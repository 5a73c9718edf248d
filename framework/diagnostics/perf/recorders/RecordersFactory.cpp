/*
 * Builds the recorders that run for the whole session from a bit mask. Memory counters come from a
 * table and are created without a lifetime wrapper, while the frame rate recorder is started here
 * and tied to the application's pauses through the shared Lifetime.
 */
#include "framework/diagnostics/perf/recorders/RecordersFactory.h"

#include "framework/diagnostics/perf/recorders/EngineProfilerRecorder.h"

namespace Halvik::PerformanceMonitoring {

std::vector<std::shared_ptr<IRecorder>> RecordersFactory::Create(std::uint32_t enabledRecorders) const {
  using enum BuiltInRecorders;
  using Memory = StatName::Memory;
  // Two rows may share a flag, so one bit can switch on both the reserved and the used counter of
  // an area.
  static constexpr struct {
    BuiltInRecorders Flag;
    std::string_view Counter;
    const char* Name;
  } MemoryRecorders[] = {
      {GCMemory, Memory::GC_RESERVED_MEMORY, "mem_gc_reserved"},
      {GCMemory, Memory::GC_USED_MEMORY, "mem_gc_used"},
      {TotalEngineMemory, Memory::TOTAL_RESERVED_MEMORY, "mem_total_reserved"},
      {TotalEngineMemory, Memory::TOTAL_USED_MEMORY, "mem_total_used"},
      {GfxMemory, Memory::GFX_RESERVED_MEMORY, "mem_gfx_reserved"},
      {GfxMemory, Memory::GFX_USED_MEMORY, "mem_gfx_used"},
      {AudioMemory, Memory::AUDIO_RESERVED_MEMORY, "mem_audio_reserved"},
      {AudioMemory, Memory::AUDIO_USED_MEMORY, "mem_audio_used"},
      {VideoMemory, Memory::VIDEO_RESERVED_MEMORY, "mem_video_reserved"},
      {VideoMemory, Memory::VIDEO_USED_MEMORY, "mem_video_used"},
      {ProfilerMemory, Memory::PROFILER_RESERVED_MEMORY, "mem_profiler_reserved"},
      {ProfilerMemory, Memory::PROFILER_USED_MEMORY, "mem_profiler_used"},
      {SystemMemoryUsed, Memory::SYSTEM_USED_MEMORY, "mem_system_used"},
  };
  // A mask of 129 is 128 + 1, so it enables FrameTime and GCMemory and yields three recorders:
  // mem_gc_reserved, mem_gc_used and the frame rate.
  const auto isEnabled = [&](BuiltInRecorders flag) {
    return (enabledRecorders & static_cast<std::uint32_t>(flag)) != 0;
  };
  const std::string group(SESSION_GROUP);

  std::vector<std::shared_ptr<IRecorder>> recorders;
  for (const auto& memory : MemoryRecorders) {
    if (!isEnabled(memory.Flag)) continue;
    recorders.push_back(std::make_shared<EngineProfilerRecorder>(*Context.Logger, group, memory.Name,
                                                                 EngineCounter::Memory(memory.Counter),
                                                                 std::make_unique<KilobytesValueGenerator>()));
  }
  if (isEnabled(FrameTime)) {
    // The pointer stored below shares ownership of the wrapper but points at the recorder. When
    // its last copy goes, the wrapper is destroyed and unsubscribes from Lifetime, so storing
    // `fps` directly would end the pause handling as soon as this block is left.
    const auto fps = std::make_shared<FpsRecorder>(Context, group, std::string(StatName::FPS));
    fps->Start();
    // The returned pointer keeps the wrapper alive.
    recorders.emplace_back(std::make_shared<RecorderApplicationLifetimeWrapper>(fps, Lifetime), fps.get());
  }
  return recorders;
}

}  // namespace Halvik::PerformanceMonitoring
