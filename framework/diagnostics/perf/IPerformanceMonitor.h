#pragma once

#include <functional>
#include <memory>
#include <string>

#include "framework/diagnostics/perf/recorders/IRecorder.h"
#include "framework/net/INetworkMonitor.h"

namespace Halvik::PerformanceMonitoring {

class Benchmark;

// A sequence of steps whose durations are recorded. A step lasts until the next one or the end.
class IFlow {
 public:
  virtual ~IFlow() = default;
  virtual void NextStep(const std::string& step, bool includedInDuration = true) = 0;
  virtual void End() = 0;
};

// Measures the running application. The service is absent in builds that do not measure. Groups and names consist of
// letters, digits, "_" and "-"; with any other the Begin functions log a warning and return null. Main thread only.
class IPerformanceMonitor : public INetworkMonitor {
 public:
  virtual std::string GetDebugInfo() const = 0;
  virtual void CollectSessionData() = 0;
  virtual void IsServerAlive(std::function<void(bool)> isAlive) = 0;
  // Uploads the oldest finished session. Returns false, without calling back, if no upload was started.
  virtual bool SendData(std::function<void(bool success)> onFinish) = 0;
  virtual std::shared_ptr<IRecorderStat> BeginDuration(const std::string& group, const std::string& name) = 0;
  virtual std::shared_ptr<IRecorderStat> BeginFPS(const std::string& group, const std::string& name) = 0;
  virtual std::shared_ptr<IFlow> StartFlow(const std::string& group, const std::string& firstStepName) = 0;
  virtual std::shared_ptr<IFlow> GetFlow(const std::string& group) const = 0;
  virtual void SetUserId(const std::string& userId) = 0;
  // These return true if they filled at least one record. Memory is in kilobytes.
  virtual bool GetFpsData(RecorderData& data) const = 0;
  virtual bool GetSystemMemoryData(RecorderData& data) const = 0;
  virtual bool GetGCMemoryData(RecorderData& used, RecorderData& reserved) const = 0;
  virtual bool GetEngineMemoryData(RecorderData& used, RecorderData& reserved) const = 0;
  virtual std::unique_ptr<Benchmark> BeginBenchmark(const std::string& name) = 0;
};

}  // namespace Halvik::PerformanceMonitoring
