#pragma once

#include <functional>
#include <memory>

#include "framework/diagnostics/perf/PerformanceMonitorSettings.h"
#include "framework/diagnostics/perf/session/Session.h"

namespace Halvik::PerformanceMonitoring {

// Uploads finished sessions, one at a time. Main thread only.
class Sender : public Tracked {
 public:
  using OnFinish = std::function<void(bool success)>;

  Sender(std::shared_ptr<ISession> session, std::shared_ptr<ILogger> logger,
         std::shared_ptr<const PerformanceMonitorSettings> settings);

  // Returns true if an upload was started; only then is `onFinish` called.
  bool SendData(OnFinish onFinish);
  void IsServerAlive(OnFinish isAlive);

 private:
  bool IsAccepted(const std::string& reply) const;
  void Finish(bool success);

  const std::shared_ptr<ISession> _session;
  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<const PerformanceMonitorSettings> _settings;
  std::optional<std::int64_t> _sendingId;
  OnFinish _onFinish;
};

}  // namespace Halvik::PerformanceMonitoring
