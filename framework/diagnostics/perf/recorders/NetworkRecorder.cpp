#include "framework/diagnostics/perf/recorders/NetworkRecorder.h"

#include "engine/base/Format.h"

namespace Halvik::PerformanceMonitoring {

std::string NetworkRecorder::ConvertReachability(NetworkKind reachability) {
  if (reachability == NetworkKind::Carrier) return "mobile";
  return reachability == NetworkKind::Local ? "wifi" : "unreachable";
}

std::string NetworkRecorder::DebugInfo() const {
  return Format("{0}: action:{1} AvgDuration={2} AvgSize={3} WaitingCount={4} TotalCount={5}", Group(), Name(),
                _avgDuration, _avgSize, _waitingCount, _count);
}

RecorderData NetworkRecorder::GetData() const {
  return {.Min = _avgDuration, .Max = _waitingCount, .Avg = _avgSize, .Count = _count};
}

void NetworkRecorder::GetData(RecorderData& data) const {
  data = GetData();
  data.Name = Name();
}

void NetworkRecorder::Start() {
  Log().Info("started: " + Path());
  _isValid = true;
}

void NetworkRecorder::Finish() {
  Log().Info("finished: " + Path());
  if (_isValid && _request.Duration && _request.Size) {
    MathHelper::Increment(*_request.Duration, _avgDuration, _count);
    MathHelper::Increment(*_request.Size, _avgSize, _count);
    if (_request.KeptWaiting) ++_waitingCount;
    ++_count;
    Save();
  }
  InvalidateCurrent();
}

void NetworkRecorder::InvalidateCurrent() {
  _isValid = false;
  _request = {};  // or the next request would inherit the waiting mark
}

void NetworkRecorder::Dispose() {
  if (_isValid) Finish();
}

NetworkRecorderStat::NetworkRecorderStat(const std::shared_ptr<ICustomRecorder>& recorder,
                                         std::shared_ptr<ApplicationLifetime> lifetime,
                                         std::function<void()> countNoResponse)
    : RecorderStat(recorder, std::move(lifetime)),
      _network(dynamic_cast<NetworkRecorder*>(recorder.get())),
      _countNoResponse(std::move(countNoResponse)) {}

void NetworkRecorderStat::SetDuration(std::int64_t milliseconds) {
  if (_network != nullptr) _network->SetDuration(milliseconds);
}

void NetworkRecorderStat::SetResponseSize(std::int64_t size) {
  if (_network != nullptr) _network->SetResponseSize(size);
}

void NetworkRecorderStat::SetWaiting() {
  if (_network != nullptr) _network->SetWaiting();
}

}  // namespace Halvik::PerformanceMonitoring
