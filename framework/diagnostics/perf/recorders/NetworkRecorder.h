#pragma once

#include "engine/app/DeviceFacts.h"
#include "framework/diagnostics/perf/recorders/CustomRecorders.h"
#include "framework/diagnostics/perf/recorders/RecorderStat.h"
#include "framework/net/INetworkMonitor.h"

namespace Halvik::PerformanceMonitoring {

// Records the requests of one action. Its record reuses the keys: "min" is the average duration, "max" the number of
// requests that kept the player waiting, "avg" the average size of a response.
class NetworkRecorder : public NamedRecorder {
 public:
  using NamedRecorder::NamedRecorder;

  static std::string ConvertReachability(NetworkKind reachability);

  void SetDuration(std::int64_t milliseconds) { _request.Duration = milliseconds; }
  void SetResponseSize(std::int64_t size) { _request.Size = size; }
  void SetWaiting() { _request.KeptWaiting = true; }

  std::string DebugInfo() const override;
  RecorderData GetData() const override;
  void GetData(RecorderData& data) const override;
  bool IsValid() const override { return _isValid; }
  void Start() override;
  void Finish() override;
  void InvalidateCurrent() override;
  void Pause() override { InvalidateCurrent(); }
  void Resume() override { InvalidateCurrent(); }
  void Dispose() override;

 private:
  struct Request {
    std::optional<std::int64_t> Duration;
    std::optional<std::int64_t> Size;
    bool KeptWaiting = false;
  };

  bool _isValid = false;
  Request _request;
  std::int64_t _waitingCount = 0;
  std::int64_t _avgDuration = 0;
  std::int64_t _avgSize = 0;
  std::int32_t _count = 0;
};

class NetworkRecorderStat : public RecorderStat, public INetworkStat {
 public:
  NetworkRecorderStat(const std::shared_ptr<ICustomRecorder>& recorder, std::shared_ptr<ApplicationLifetime> lifetime,
                      std::function<void()> countNoResponse);

  void SetDuration(std::int64_t milliseconds) override;
  void SetResponseSize(std::int64_t size) override;
  void SetWaiting() override;
  void NoResponse() override { _countNoResponse(); }
  void End() override { RecorderStat::End(); }
  void Invalidate() override { RecorderStat::Invalidate(); }

 private:
  NetworkRecorder* const _network;  // null if the name belongs to another kind of recorder
  const std::function<void()> _countNoResponse;
};

}  // namespace Halvik::PerformanceMonitoring
