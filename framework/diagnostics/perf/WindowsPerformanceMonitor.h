#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "framework/diagnostics/perf/recorders/IRecorder.h"

namespace Halvik::PerformanceMonitoring {

// Measures the frame rate separately for each window that is on top.
class WindowsPerformanceMonitor : public Component {
 protected:
  // Returns an empty string if there is no window.
  virtual std::string GetCurrentWindowId() = 0;
  void Update() override;

 private:
  std::string _currentWindow;
  std::shared_ptr<IRecorderStat> _fpsStat;
};

}  // namespace Halvik::PerformanceMonitoring
