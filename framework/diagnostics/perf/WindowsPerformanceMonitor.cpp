#include "framework/diagnostics/perf/WindowsPerformanceMonitor.h"

#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/diagnostics/perf/MarkersExtensions.h"

namespace Halvik::PerformanceMonitoring {

TYPE(WindowsPerformanceMonitor, Component) {}

void WindowsPerformanceMonitor::Update() {
  auto* monitor = FindService<IPerformanceMonitor>();
  if (monitor == nullptr) return;
  std::string window = GetCurrentWindowId();
  if (window == _currentWindow) return;
  if (_fpsStat) {
    _fpsStat->End();
    _fpsStat->Invalidate();  // a window that saw no frame would otherwise go on counting
  }
  _currentWindow = std::move(window);
  _fpsStat = _currentWindow.empty() ? nullptr : BeginFpsStat(monitor, "screen_fps", _currentWindow);
}

}  // namespace Halvik::PerformanceMonitoring
