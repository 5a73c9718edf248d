/*
 * Declares the monitor that the application talks to for durations, frame rate, memory, network
 * requests and flows. It joins three parts: recorders that measure, a session that stores, and a
 * sender that uploads. Most calls work on the recorder lists or the flow map, and the rest are
 * forwarded. Initialize creates the configured recorders and Dispose releases them, with Tick
 * called in between.
 */
#pragma once

#include <map>
#include <vector>

#include "engine/app/DeviceFacts.h"
#include "framework/diagnostics/perf/IPerformanceMonitor.h"
#include "framework/diagnostics/perf/StringFlowMarker.h"
#include "framework/diagnostics/perf/recorders/RecordersFactory.h"
#include "framework/diagnostics/perf/session/Sender.h"

namespace Halvik::PerformanceMonitoring {

// Being Tracked lets callbacks notice that the monitor is gone; the ticker base gets Tick called
// on the main thread.
class PerformanceMonitor : public IPerformanceMonitor, public IMainThreadTicker, public Tracked {
 public:
  static constexpr std::string_view STARTUP_FLOW = "startup_flow";
  static constexpr std::string_view STARTUP_FLOW_FIRST = "startup_flow_first";

  PerformanceMonitor(const ServiceLocator& core, std::shared_ptr<const PerformanceMonitorSettings> settings,
                     std::shared_ptr<ISession> session);

  void Initialize();
  void Dispose();
  void Tick() override;

  std::string GetDebugInfo() const override;
  std::int32_t GetWaitingForServerResponseDelayMS() const override;
  void CollectSessionData() override;
  void IsServerAlive(std::function<void(bool)> isAlive) override { _sender.IsServerAlive(std::move(isAlive)); }
  bool SendData(std::function<void(bool)> onFinish) override { return _sender.SendData(std::move(onFinish)); }
  void SetUserId(const std::string& userId) override { _session->SetUserId(userId); }

  std::shared_ptr<IRecorderStat> BeginDuration(const std::string& group, const std::string& name) override;
  std::shared_ptr<IRecorderStat> BeginFPS(const std::string& group, const std::string& name) override;
  std::shared_ptr<INetworkStat> BeginNetwork(const std::string& action) override;
  // Adds one value to the statistic of an IncrementalRecorder.
  void RecordValue(const std::string& group, const std::string& name, std::int64_t value);
  std::unique_ptr<Benchmark> BeginBenchmark(const std::string& name) override;

  std::shared_ptr<IFlow> StartFlow(const std::string& group, const std::string& firstStepName) override;
  // Not part of IPerformanceMonitor, so a caller with its own FlowSteps needs the concrete class.
  std::shared_ptr<IFlow> StartFlow(const std::string& group, const FlowSteps& steps);
  std::shared_ptr<IFlow> GetFlow(const std::string& group) const override;
  // Removes whatever flow is registered under the marker's group.
  void FlowEnded(const StringFlowMarker& flow);

  bool GetFpsData(RecorderData& data) const override;
  bool GetSystemMemoryData(RecorderData& data) const override;
  bool GetGCMemoryData(RecorderData& used, RecorderData& reserved) const override;
  bool GetEngineMemoryData(RecorderData& used, RecorderData& reserved) const override;
  std::optional<DeviceData> GetDeviceData() const;

 private:
  // Finds or creates the recorder and starts it. Returns null for a forbidden group or name.
  template <class TRecorder>
  std::shared_ptr<ICustomRecorder> StartRecorder(const std::string& group, const std::string& name);
  bool GetMemoryData(std::string_view counter, RecorderData& data) const;

  // May be null, so check it before use.
  const std::shared_ptr<const PerformanceMonitorSettings> _settings;
  const std::shared_ptr<ISession> _session;
  // Built from _session, and _sender from this one's logger. Members are initialized in the order
  // of declaration, so these must stay in this order.
  const RecorderContext _context;
  const std::shared_ptr<ApplicationLifetime> _lifetime;
  Sender _sender;
  std::vector<std::shared_ptr<IRecorder>> _recorders;
  std::vector<std::shared_ptr<ICustomRecorder>> _customRecorders;  // those among _recorders
  // Keyed by group, so a group has at most one registered flow.
  std::map<std::string, std::shared_ptr<StringFlowMarker>> _flows;
  // In seconds from start-up, on the context's clock.
  double _lastCollection;
  NetworkKind _reachability = NetworkKind::None;
  bool _isInitialized = false;
  // Dispose does not reset it, so a monitor creates at most one start-up flow in its life.
  bool _hasStartupFlow = false;
};

}  // namespace Halvik::PerformanceMonitoring
