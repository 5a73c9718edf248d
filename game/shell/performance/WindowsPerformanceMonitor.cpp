/*
 * Gives the base monitor an id for the panel on top of the stack, and caches it so that the name
 * is converted only when that panel changes.
 */
#include "framework/diagnostics/perf/WindowsPerformanceMonitor.h"

#include "engine/base/Type.h"
#include "framework/core/util/StringExtensions.h"
#include "framework/ui/panels/PanelsManagerBase.h"

namespace Zemlo {

// Measures the frame rate of the panel on top of the stack.
class WindowsPerformanceMonitor : public PerformanceMonitoring::WindowsPerformanceMonitor {
  friend struct WindowsPerformanceMonitorType;

  std::string GetCurrentWindowId() override {
    if (!_panelsManager) return {};
    const std::vector<Halvik::PanelType> stack = _panelsManager->BackStack();
    // An empty stack keeps the id of the last panel.
    if (!stack.empty() && stack.back() != _panel) {
      _panel = stack.back();
      // A panel named "None" gets an empty id, as if there were no manager.
      _windowId = _panel.Name() == "None" ? "" : ToUnderscore(_panel.Name());
    }
    return _windowId;
  }

  Ref<PanelsManagerBase> _panelsManager;
  Halvik::PanelType _panel;
  std::string _windowId;
};

TYPE(WindowsPerformanceMonitor, PerformanceMonitoring::WindowsPerformanceMonitor) {
  Field("_panelsManager", &WindowsPerformanceMonitor::_panelsManager);
}

}  // namespace Zemlo
