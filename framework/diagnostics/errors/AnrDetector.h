#pragma once

#include <mutex>

#include "framework/core/IEventData.h"
#include "framework/core/IEventListener.h"
#include "framework/diagnostics/errors/IErrorLogger.h"
#include "framework/diagnostics/errors/LogsReader.h"
#include "framework/diagnostics/errors/StallWatcher.h"

namespace Halvik::ErrorLogger {

struct TestAnrEvent : IEventData {};

// Leaves the recent log in a marker file while the main thread is stalled, and removes it with the next frame. A marker
// that is still there at the next start means that the process ended during a stall, and is reported.
class AnrDetector final : public StallWatcher, public IEventListener<TestAnrEvent> {
 public:
  static constexpr std::string_view DIR = "halvik/anr";
  static constexpr std::int32_t STEP_MS = 1000;

  static std::shared_ptr<AnrDetector> Create(ServiceLocator& core, std::shared_ptr<IErrorLogger> errorLogger,
                                             std::shared_ptr<LogsReader> logsReader);
  AnrDetector(const ServiceLocator& core, std::shared_ptr<IErrorLogger> errorLogger,
              std::shared_ptr<LogsReader> logsReader);

  void OnEvent(TestAnrEvent&) override;

 private:
  bool OnStall(std::int64_t milliseconds) override;
  void OnAlive() override;
  void MarkAnrState();
  void LogPreviousSession();

  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<IFileStorage> _fileStorage;
  const std::shared_ptr<IErrorLogger> _errorLogger;
  const std::shared_ptr<LogsReader> _logsReader;
  const std::string _markerPath;
  std::mutex _markerLock;
  std::atomic<bool> _mayHaveMarker = false;
};

}  // namespace Halvik::ErrorLogger
