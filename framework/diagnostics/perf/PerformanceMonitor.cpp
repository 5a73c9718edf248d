/*
 * Keeps the set of recorders and flows, and passes what they measure to the session. Some
 * recorders come from the settings in Initialize; others are made by StartRecorder when a group
 * and name are first used, and are reused afterwards. Tick drives the custom recorders and, once
 * per period, saves those of the session group. The Begin functions return handles to a started
 * recorder. Dispose ends the recorders first and flushes the session last.
 */
#include "framework/diagnostics/perf/PerformanceMonitor.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "framework/diagnostics/perf/Benchmark.h"
#include "framework/diagnostics/perf/recorders/EngineProfilerRecorder.h"
#include "framework/diagnostics/perf/recorders/NetworkRecorder.h"

namespace Halvik::PerformanceMonitoring {

namespace {

// Groups and names become folder and file names.
bool IsValidRecorderName(std::string_view name) {
  // An empty name is refused too, as are dots, slashes and spaces. The explicit ranges do not
  // depend on the locale.
  return !name.empty() && std::ranges::all_of(name, [](char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-';
  });
}

}  // namespace

// Null settings are allowed: the monitor then records nothing by itself, while the sender gets
// default settings because it is always built. The first periodic collection is due one full
// period after construction.
PerformanceMonitor::PerformanceMonitor(const ServiceLocator& core,
                                       std::shared_ptr<const PerformanceMonitorSettings> settings,
                                       std::shared_ptr<ISession> session)
    : _settings(std::move(settings)),
      _session(std::move(session)),
      _context{.Logger = core.Logger->GetWrapper("PERF_MONITOR"),
               .Clock = core.TimestampGenerator,
               .Save =
                   [session = _session](const IRecorder& recorder) {
                     // The callback holds its own reference to the session and does not touch the
                     // monitor, so it stays usable for a recorder that outlives the monitor.
                     if (recorder.IsValid()) session->Save(recorder);
                   }},
      _lifetime(std::make_shared<ApplicationLifetime>(core.ApplicationController.get())),
      _sender(_session, _context.Logger, _settings ? _settings : std::make_shared<PerformanceMonitorSettings>()),
      _lastCollection(_context.Clock->GetSecondsFromStartup()) {}

// Dispose resets the flag, so the monitor can be initialized again after it; a second call without
// that only warns.
void PerformanceMonitor::Initialize() {
  if (!_settings || _isInitialized) {
    _context.Logger->Warning(_settings ? "already initialized" : "missing settings");
    return;
  }
  _isInitialized = true;
  _context.Logger->Info("initializing...");
  for (const auto& recorder : RecordersFactory{_context, _lifetime}.Create(_settings->EnabledRecorders)) {
    // A custom recorder goes into both lists: this one serves collecting, debug text and disposal,
    // the other serves ticking and lookup by group and name.
    _recorders.push_back(recorder);
    if (auto custom = std::dynamic_pointer_cast<ICustomRecorder>(recorder)) _customRecorders.push_back(custom);
  }
  _context.Logger->Info("initialization finished");
}

void PerformanceMonitor::Dispose() {
  if (!std::exchange(_isInitialized, false)) {
    _context.Logger->Info("nothing to clear");
    return;
  }
  _customRecorders.clear();
  // The list is emptied before the first recorder is disposed, so code that reaches back into the
  // monitor meanwhile cannot change the vector being walked.
  for (const auto& recorder : std::exchange(_recorders, {})) recorder->Dispose();
  // Comes after the recorders, so that anything they save while being disposed is flushed as well.
  _session->Flush();
  _context.Logger->Info("disposed");
}

void PerformanceMonitor::Tick() {
  if (!_settings) return;
  for (const auto& recorder : _customRecorders) {
    if (recorder->IsValid()) recorder->Tick();
  }
  // A period of 0 counts as one second: after a collection at 10.0, a tick at 10.5 returns here
  // and one at 11.0 collects.
  if (_context.Clock->GetSecondsFromStartup() - _lastCollection < std::max(1u, _settings->CollectPeriodSeconds)) return;
  CollectSessionData();
  // The clock is read again, so the next period starts after the collection and does not include
  // the time it took.
  _lastCollection = _context.Clock->GetSecondsFromStartup();
  // The network kind is refreshed only here. BeginNetwork may therefore use a value about one
  // period old, and None before the first collection.
  _reachability = DeviceFacts::Network();
}

std::string PerformanceMonitor::GetDebugInfo() const {
  std::string text = Format("PERFORMANCE MONITOR (recorders count:{0}) :\n", _recorders.size());
  for (const auto& recorder : _recorders) text += recorder->DebugInfo() + "\n";
  return text;
}

std::int32_t PerformanceMonitor::GetWaitingForServerResponseDelayMS() const {
  return _settings ? _settings->WaitingForServerResponseDelayMS
                   : PerformanceMonitorSettings().WaitingForServerResponseDelayMS;
}

// Recorders of other groups are skipped here. After Dispose the list is empty and the call does
// nothing, so a last collection has to come before it.
void PerformanceMonitor::CollectSessionData() {
  for (const auto& recorder : _recorders) {
    if (recorder->Group() != SESSION_GROUP) continue;
    recorder->CollectData();
    _context.Save(*recorder);
  }
}

// The lookup compares name and group but not TRecorder, so a pair belongs to the type that used it
// first. Use one recorder type for each pair.
template <class TRecorder>
std::shared_ptr<ICustomRecorder> PerformanceMonitor::StartRecorder(const std::string& group, const std::string& name) {
  if (!IsValidRecorderName(group)) {
    _context.Logger->Warning("forbidden characters in group: " + group);
    return nullptr;
  }
  if (!IsValidRecorderName(name)) {
    _context.Logger->Warning("forbidden characters in name: " + name);
    return nullptr;
  }
  auto found = std::ranges::find_if(
      _customRecorders, [&](const auto& recorder) { return recorder->Name() == name && recorder->Group() == group; });
  if (found == _customRecorders.end()) {
    // Inserting may move the vector's storage and leave the old iterator dangling, so the returned
    // one is kept.
    found = _customRecorders.insert(found, std::make_shared<TRecorder>(_context, group, name));
    _recorders.push_back(*found);
  }
  (*found)->Start();
  return *found;
}

std::shared_ptr<IRecorderStat> PerformanceMonitor::BeginDuration(const std::string& group, const std::string& name) {
  const auto recorder = StartRecorder<DurationRecorder>(group, name);
  return recorder ? std::make_shared<RecorderStat>(recorder, _lifetime) : nullptr;
}

std::shared_ptr<IRecorderStat> PerformanceMonitor::BeginFPS(const std::string& group, const std::string& name) {
  const auto recorder = StartRecorder<FpsRecorder>(group, name);
  return recorder ? std::make_shared<RecorderStat>(recorder, _lifetime) : nullptr;
}

// Starts and finishes the recorder in one go. If the pair is already taken by another recorder
// type, the cast gives null and the value is dropped.
void PerformanceMonitor::RecordValue(const std::string& group, const std::string& name, std::int64_t value) {
  const auto recorder = StartRecorder<IncrementalRecorder>(group, name);
  if (auto* incremental = dynamic_cast<IncrementalRecorder*>(recorder.get())) incremental->Finish(value);
}

std::shared_ptr<INetworkStat> PerformanceMonitor::BeginNetwork(const std::string& action) {
  if (action.empty()) {
    _context.Logger->Warning("cannot start network stat", {"action: " + action});
    return nullptr;
  }
  // The group is fixed when the request begins, so a later change of network does not move the
  // measurement.
  const std::string group = "network_" + NetworkRecorder::ConvertReachability(_reachability);
  const auto recorder = StartRecorder<NetworkRecorder>(group, action);
  if (!recorder) return nullptr;
  // The stat may outlive the monitor, so the callback holds a tracked reference and checks it.
  return std::make_shared<NetworkRecorderStat>(recorder, _lifetime, [monitor = Ref(this), group, action] {
    // The suffix is joined without a separator; adding one would start a new group and split the
    // statistic.
    if (monitor) monitor->RecordValue(group + "unresponsive", action, 1);
  });
}

// The benchmark looks up the registered monitor instead of being given this one, so register the
// monitor before calling this.
std::unique_ptr<Benchmark> PerformanceMonitor::BeginBenchmark(const std::string& name) {
  auto benchmark = std::make_unique<Benchmark>(name);
  benchmark->Start();
  return benchmark;
}

std::shared_ptr<IFlow> PerformanceMonitor::StartFlow(const std::string& group, const std::string& firstStepName) {
  return StartFlow(group, FlowSteps{.FirstStepName = firstStepName});
}

std::shared_ptr<IFlow> PerformanceMonitor::StartFlow(const std::string& group, const FlowSteps& steps) {
  // Both start-up names share one flag, and other groups do not touch it because the comparison
  // comes first. Whichever name is used first blocks both from then on, even after the flow has
  // ended.
  if ((group == STARTUP_FLOW || group == STARTUP_FLOW_FIRST) && std::exchange(_hasStartupFlow, true)) {
    _context.Logger->Warning("startup flow already created before, neglecting");
    return nullptr;
  }
  std::shared_ptr<StringFlowMarker>& registered = _flows[group];
  if (registered && registered->IsValid()) {
    // A caller may still hold the old marker, so dropping it from the map is not enough; it has to
    // be invalidated.
    registered->Invalidate();
    _context.Logger->Info("flow " + group + " is already running, starting new one");
  }
  registered = std::make_shared<StringFlowMarker>(*this, group, steps);
  return registered;
}

std::shared_ptr<IFlow> PerformanceMonitor::GetFlow(const std::string& group) const {
  const auto found = _flows.find(group);
  return found != _flows.end() && found->second->IsValid() ? found->second : nullptr;
}

// The map may hold the last reference to the marker, so do not use the flow after this call.
void PerformanceMonitor::FlowEnded(const StringFlowMarker& flow) {
  _flows.erase(flow.Group());
}

// Takes the first custom recorder with this name, whatever its group.
bool PerformanceMonitor::GetFpsData(RecorderData& data) const {
  const auto found =
      std::ranges::find_if(_customRecorders, [](const auto& recorder) { return recorder->Name() == StatName::FPS; });
  if (found == _customRecorders.end()) return false;
  (*found)->GetData(data);
  return true;
}

// Leaves the data unchanged when no recorder reads the counter, for instance when the settings do
// not enable one.
bool PerformanceMonitor::GetMemoryData(std::string_view counter, RecorderData& data) const {
  for (const auto& recorder : _recorders) {
    const auto* memory = dynamic_cast<const EngineProfilerRecorder*>(recorder.get());
    if (memory == nullptr || memory->EngineStatName() != counter) continue;
    memory->GetData(data);
    return true;
  }
  return false;
}

bool PerformanceMonitor::GetSystemMemoryData(RecorderData& data) const {
  return GetMemoryData(StatName::Memory::SYSTEM_USED_MEMORY, data);
}

bool PerformanceMonitor::GetGCMemoryData(RecorderData& used, RecorderData& reserved) const {
  const bool hasUsed = GetMemoryData(StatName::Memory::GC_USED_MEMORY, used);
  // The call stands left of the operator so that it runs even if the first one succeeded; the
  // other way round, the reserved value would be skipped.
  return GetMemoryData(StatName::Memory::GC_RESERVED_MEMORY, reserved) || hasUsed;
}

bool PerformanceMonitor::GetEngineMemoryData(RecorderData& used, RecorderData& reserved) const {
  const bool hasUsed = GetMemoryData(StatName::Memory::TOTAL_USED_MEMORY, used);
  return GetMemoryData(StatName::Memory::TOTAL_RESERVED_MEMORY, reserved) || hasUsed;
}

// Only a Session can generate device data; any other ISession gives nullopt.
std::optional<DeviceData> PerformanceMonitor::GetDeviceData() const {
  const auto* session = dynamic_cast<const Session*>(_session.get());
  return session != nullptr ? std::optional(session->GenerateDeviceData()) : std::nullopt;
}

}  // namespace Halvik::PerformanceMonitoring
