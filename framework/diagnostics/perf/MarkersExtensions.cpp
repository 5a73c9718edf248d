/*
 * Wraps the monitor's measurements in calls that callers can make without checking for a monitor
 * first. Openings of screens and panels end up as durations in one of two groups. The start-up
 * flow is created once, under a name that depends on a flag stored on the device, and later steps
 * look it up again through the registered monitor.
 */
#include "framework/diagnostics/perf/MarkersExtensions.h"

#include "engine/app/DeviceMeters.h"
#include "framework/core/FindService.h"
#include "framework/core/files/JsonFileLocalDataStorage.h"
#include "framework/core/files/LocalDataSetting.h"
#include "framework/core/util/StringExtensions.h"
#include "framework/diagnostics/perf/PerformanceMonitor.h"

namespace Halvik::PerformanceMonitoring {

namespace {

// A null monitor is normal and passes silently, while an empty group or name is a caller's mistake
// and is logged.
bool CanBeginStat(const IPerformanceMonitor* monitor, const std::string& group, const std::string& name) {
  if (monitor == nullptr) return false;
  if (!group.empty() && !name.empty()) return true;
  Services::Log()->Warning("cannot start null recorder stat");
  return false;
}

}  // namespace

std::shared_ptr<IRecorderStat> BeginDurationStat(IPerformanceMonitor* monitor, const std::string& group,
                                                 const std::string& name) {
  return CanBeginStat(monitor, group, name) ? monitor->BeginDuration(group, name) : nullptr;
}

std::shared_ptr<IRecorderStat> BeginFpsStat(IPerformanceMonitor* monitor, const std::string& group,
                                            const std::string& name) {
  return CanBeginStat(monitor, group, name) ? monitor->BeginFPS(group, name) : nullptr;
}

// Separate groups keep the slower creations from mixing with the showing of cached screens in one
// statistic.
std::shared_ptr<IRecorderStat> StartOpeningScreen(IPerformanceMonitor* monitor, const std::string& screenName,
                                                  bool coldStart) {
  return BeginDurationStat(monitor, coldStart ? "screen_create" : "screen_show", screenName);
}

std::shared_ptr<IRecorderStat> StartOpeningPanel(IPerformanceMonitor* monitor, const PanelType& type, bool coldStart) {
  return StartOpeningScreen(monitor, ToUnderscore(type.Name()), coldStart);
}

std::shared_ptr<IFlow> CreateStartupFlow(IPerformanceMonitor* monitor) {
  // Changing any of these storage names would make devices that have already started count as new.
  LocalDataSetting<bool> hasStartedBefore(
      JsonFileLocalDataStorage::Create(*Services::Core(), "first_startup_flow", "performance_monitor.dat"),
      "saved_transaction_data");
  // The flag must be read before it is set below, or no start would ever count as the first. It is
  // set even if no flow can be created afterwards.
  const std::string group(hasStartedBefore.Get() ? PerformanceMonitor::STARTUP_FLOW
                                                 : PerformanceMonitor::STARTUP_FLOW_FIRST);
  if (!hasStartedBefore.Get()) hasStartedBefore.Set(true);
  auto* concrete = dynamic_cast<PerformanceMonitor*>(monitor);
  if (concrete == nullptr) return nullptr;
  // Part of the start-up is over by now, so the time since launch is handed to the flow.
  return concrete->StartFlow(group, FlowSteps{"booting", DeviceMeters::MillisecondsSinceLaunch(), "start", "total"});
}

// Tries both names, so callers need not know whether this is the first start.
std::shared_ptr<IFlow> GetStartupFlow(const IPerformanceMonitor* monitor) {
  if (monitor == nullptr) return nullptr;
  auto flow = monitor->GetFlow(std::string(PerformanceMonitor::STARTUP_FLOW));
  return flow ? flow : monitor->GetFlow(std::string(PerformanceMonitor::STARTUP_FLOW_FIRST));
}

void StepStartupFlow(const std::string& step, bool includedInDuration) {
  if (const auto flow = GetStartupFlow(FindService<IPerformanceMonitor>())) flow->NextStep(step, includedInDuration);
}

}  // namespace Halvik::PerformanceMonitoring
