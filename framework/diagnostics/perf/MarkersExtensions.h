#pragma once

#include "framework/diagnostics/perf/IPerformanceMonitor.h"
#include "framework/ui/panels/PanelType.h"

namespace Halvik::PerformanceMonitoring {

// Named measurements. Each function accepts a null monitor and then returns null.

std::shared_ptr<IRecorderStat> BeginDurationStat(IPerformanceMonitor* monitor, const std::string& group,
                                                 const std::string& name);
std::shared_ptr<IRecorderStat> BeginFpsStat(IPerformanceMonitor* monitor, const std::string& group,
                                            const std::string& name);

// `coldStart` means that the screen is created rather than taken from a cache.
std::shared_ptr<IRecorderStat> StartOpeningScreen(IPerformanceMonitor* monitor, const std::string& screenName,
                                                  bool coldStart);
std::shared_ptr<IRecorderStat> StartOpeningPanel(IPerformanceMonitor* monitor, const PanelType& type, bool coldStart);

// The first start on a device has a flow of its own.
std::shared_ptr<IFlow> CreateStartupFlow(IPerformanceMonitor* monitor);
// Returns null once the flow has ended.
std::shared_ptr<IFlow> GetStartupFlow(const IPerformanceMonitor* monitor);

// These use the registered monitor and do nothing without a running start-up flow.
void StepStartupFlow(const std::string& step, bool includedInDuration = true);

}  // namespace Halvik::PerformanceMonitoring
