#pragma once

#include <optional>
#include <vector>

#include "engine/base/Ref.h"
#include "framework/diagnostics/perf/IPerformanceMonitor.h"

namespace Halvik::PerformanceMonitoring {

class PerformanceMonitor;

struct FlowSteps {
  // A step that was over before the flow could start, and its milliseconds.
  std::string InitialStepName;
  std::optional<std::int64_t> InitialValue;
  std::string FirstStepName;
  std::string LastStepName;  // the total is recorded under this name, if there is one
};

class StringFlowMarker : public IFlow {
 public:
  StringFlowMarker(PerformanceMonitor& monitor, std::string group, const FlowSteps& steps);

  // Returns the reports of the flows that have ended. They are kept only with developer tools.
  static std::string GetFlowData();

  void NextStep(const std::string& step, bool includedInDuration) override;
  void End() override;

  const std::string& Group() const { return _group; }
  bool IsValid() const { return static_cast<bool>(_monitor); }
  // Drops the current step; later calls do nothing.
  void Invalidate() { _monitor = nullptr; }

 private:
  void EndStep();
  void AddReportLine(std::optional<std::int64_t> milliseconds, const std::string& step);

  Ref<PerformanceMonitor> _monitor;
  const std::string _group;
  const std::string _lastStepName;
  std::shared_ptr<IRecorderStat> _step;
  std::string _stepName;
  bool _isStepIncluded = true;
  std::int64_t _total;
  std::string _report;
};

}  // namespace Halvik::PerformanceMonitoring
