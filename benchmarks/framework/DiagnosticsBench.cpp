/*
 * Measures what diagnostics add to a busy frame. Two service locators stand side by side: one
 * carries the monitor and both detectors, the other nothing, and the lambdas tick one of them
 * before the same screen runs its frame. Ticking the empty locator too leaves the diagnostics as
 * the difference between the two sides.
 */
#include "benchmarks/Bench.h"
#include "benchmarks/engine/CrowdedScreen.h"
#include "framework/core/files/FileStorage.h"
#include "framework/diagnostics/errors/AnrDetector.h"
#include "framework/diagnostics/errors/FreezeDetector.h"
#include "framework/diagnostics/perf/PerformanceMonitor.h"

namespace Halvik {
namespace {

// A busy frame with the monitor, a screen's frame rate and both detectors, against one without. The second line adds
// a measured request to every frame.
BENCH(DiagnosticsFrame, "diagnostics-frame") {
  using namespace PerformanceMonitoring;
  CrowdedScreen screen;
  const auto folder = std::filesystem::temp_directory_path() / "diagnostics-bench";
  const auto off = ServiceLocator::Create({});
  const auto on = ServiceLocator::Create({.FileStorage = std::make_shared<FileStorage>(folder)});

  // A copy, so that the shorter period does not change the shared settings.
  auto settings = std::make_shared<PerformanceMonitorSettings>(*PerformanceMonitorSettings::Get());
  settings->CollectPeriodSeconds = 1;
  const auto monitor = std::make_shared<PerformanceMonitor>(*on, settings, std::make_shared<Session>(*on, 1));
  on->AddTicker(monitor);
  monitor->Initialize();
  // Held until the end of the case, so the frame rate measurement stays open during both
  // comparisons.
  const auto screenFps = monitor->BeginFPS("screen_fps", "battle");
  ErrorLogger::AnrDetector::Create(*on, nullptr, std::make_shared<ErrorLogger::LogsReader>(*on, 16384));
  ErrorLogger::FreezeDetector::Create(*on);

  const auto measuredFrame = [&] {
    on->Tick();
    screen.BusyFrame();
  };
  const auto frameWithRequest = [&] {
    // The request is begun and ended before the tick, so the monitor already has it when this
    // frame's tick runs.
    const auto request = monitor->BeginNetwork("logged_battle_move");
    request->SetDuration(40);
    request->SetResponseSize(2000);
    request->End();
    measuredFrame();
  };
  const auto plainFrame = [&] {
    off->Tick();
    screen.BusyFrame();
  };
  Bench::Compare(name, measuredFrame, {{"diagnostics-off", plainFrame}});
  Bench::Compare("diagnostics-request", frameWithRequest, {{"diagnostics-off", plainFrame}});

  on->Shutdown();
  off->Shutdown();
  // The locators are local, so the global reference is cleared before they go out of scope.
  Services::SetServiceLocator(nullptr);
  std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace Halvik
