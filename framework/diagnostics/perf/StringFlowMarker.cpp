#include "framework/diagnostics/perf/StringFlowMarker.h"

#include "engine/base/Command.h"
#include "engine/base/Format.h"
#include "framework/core/IDevTools.h"
#include "framework/diagnostics/perf/MarkersExtensions.h"
#include "framework/diagnostics/perf/PerformanceMonitor.h"

namespace Halvik::PerformanceMonitoring {

namespace {

std::string& FlowReports() {
  static std::string reports;
  return reports;
}

COMMANDS("perf_monitor.") {
  Command("flows", &StringFlowMarker::GetFlowData, "prints the durations of the finished flows");
}

}  // namespace

StringFlowMarker::StringFlowMarker(PerformanceMonitor& monitor, std::string group, const FlowSteps& steps)
    : _monitor(&monitor),
      _group(std::move(group)),
      _lastStepName(steps.LastStepName),
      _total(steps.InitialValue.value_or(0)) {
  if (steps.InitialValue && !steps.InitialStepName.empty()) {
    monitor.RecordValue(_group, steps.InitialStepName, _total);
    AddReportLine(_total, steps.InitialStepName);
  }
  StringFlowMarker::NextStep(steps.FirstStepName, true);
}

std::string StringFlowMarker::GetFlowData() {
  return FlowReports();
}

void StringFlowMarker::NextStep(const std::string& step, bool includedInDuration) {
  if (!IsValid()) return;
  EndStep();
  _stepName = includedInDuration ? step : "-duration__" + step;
  _isStepIncluded = includedInDuration;
  _step = BeginDurationStat(_monitor.Get(), _group, _stepName);
}

void StringFlowMarker::EndStep() {
  const auto step = std::exchange(_step, nullptr);
  if (!step) return;
  step->End();
  const std::optional<std::int64_t> milliseconds = step->GetData().Last;
  AddReportLine(milliseconds, _stepName);
  if (_isStepIncluded) _total += milliseconds.value_or(0);
}

void StringFlowMarker::End() {
  if (!IsValid()) return;
  EndStep();
  PerformanceMonitor& monitor = *std::exchange(_monitor, nullptr);
  if (!_lastStepName.empty()) {
    monitor.RecordValue(_group, _lastStepName, _total);
    _report += Format("\n    TOTAL: {0} [ms]", _total);
  }
  if (const auto& tools = Services::Core()->DevTools; tools && tools->Enabled()) {
    FlowReports() += (FlowReports().empty() ? "> FLOW " : "\n> FLOW ") + _group + " [ms]:" + _report;
  }
  monitor.FlowEnded(*this);  // may destroy this flow
}

void StringFlowMarker::AddReportLine(std::optional<std::int64_t> milliseconds, const std::string& step) {
  _report += Format("\n    {0,5} [ms]  {1}", NumberText(milliseconds), step);
}

}  // namespace Halvik::PerformanceMonitoring
