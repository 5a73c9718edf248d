/*
 * Builds the reporting chain at start and keeps its identity data fresh. Start loads the settings,
 * or takes the defaults if the asset is missing, and Create connects the log reader, error logger,
 * forwarder and detectors. A log entry then travels from LogAdded through the forwarder to
 * SaveIssue. Update stores the current player and backend, and reports read a copy of them. If the
 * services are not initialized at Start, nothing is created and Update does nothing.
 */
#include "framework/diagnostics/errors/ErrorLoggerInitializer.h"

#include "engine/app/Resources.h"
#include "engine/base/Type.h"
#include "framework/core/engine/EngineLogsConnector.h"
#include "framework/diagnostics/errors/AnrDetector.h"
#include "framework/diagnostics/errors/CrashReportErrorLogger.h"
#include "framework/diagnostics/errors/FreezeDetector.h"

namespace Halvik::ErrorLogger {

TYPE(ErrorLoggerInitializer, Component) {
  Field("_settings", &ErrorLoggerInitializer::_settings);
}

// The part that other threads use. The error logger keeps it alive, so it outlives the component.
class ErrorLoggerInitializer::LogForwarder : public Tracked {
 public:
  struct Identity {
    std::string PlayerId;
    std::string BackendUri;
  };

  void OnLogAdded(LogData& entry) {
    // Info and below are not reported, which also covers the message that the error logger writes
    // when reporting fails.
    if (entry.Priority <= Priority::Info) return;
    if (const auto logger = Target.lock()) logger->SaveIssue(entry);
  }
  void SetIdentity(Identity identity) {
    const std::scoped_lock lock(_lock);
    _identity = std::move(identity);
  }
  // Returns a copy, since Update may replace the strings while a pool thread builds a report.
  Identity GetIdentity() {
    const std::scoped_lock lock(_lock);
    return _identity;
  }

  // Weak, because the error logger's setup owns this forwarder; a shared pointer would close a
  // cycle.
  std::weak_ptr<IErrorLogger> Target;

 private:
  std::mutex _lock;
  Identity _identity;
};

void ErrorLoggerInitializer::Start() {
  if (!Services::Initialized()) return;
  const auto settings = Resources::Load<ErrorLoggerSettings>(_settings);
  Create(settings ? *settings : ErrorLoggerSettings());
  Services::Core()->EventsHub->Subscribe<SuppressErrors>(this);
}

void ErrorLoggerInitializer::Create(const ErrorLoggerSettings& settings) {
  ServiceLocator& core = *Services::Core();
  _forwarder = std::make_shared<LogForwarder>();
  Update();
  // The reader subscribes first, so that a reported line is already part of the excerpt.
  LogsReader = std::make_shared<ErrorLogger::LogsReader>(core, settings.ErrorLogMaxSizeBytes);
  _errorLogger = CrashReportErrorLogger::Create(
      core, {.Rules = std::make_shared<VerificationUtils>(core.Logger, settings),
             .Logs = LogsReader,
             .UserId = [forwarder = _forwarder] { return forwarder->GetIdentity().PlayerId; },
             .ServerName = [forwarder = _forwarder] { return forwarder->GetIdentity().BackendUri; }});
  // Set before the subscription, so the first forwarded entry already finds its logger.
  _forwarder->Target = _errorLogger;
  core.Logger->LogAdded.Subscribe(_forwarder.get(), &LogForwarder::OnLogAdded);
  if (auto* connector = core.GetService<EngineLogsConnector>())
    connector->SetErrorsToHideCallStack(settings.ErrorsToHideCallStack);
  // The service locator keeps both as tickers.
  if (settings.AnrDetectorEnabled) AnrDetector::Create(core, _errorLogger, LogsReader);
  if (settings.FreezeDetectorEnabled) FreezeDetector::Create(core);
}

void ErrorLoggerInitializer::Update() {
  if (_forwarder) _forwarder->SetIdentity({GetPlayerId(), GetBackendUri()});
}

void ErrorLoggerInitializer::OnEvent(SuppressErrors& table) {
  if (_errorLogger) _errorLogger->SetIgnoredErrors(table.GetAll());
}

void ErrorLoggerInitializer::ShutDown() {
  Services::Log()->Info("Error Logger - shut down");
  // A second call finds null and only writes the log line.
  if (const auto logger = std::exchange(_errorLogger, nullptr)) logger->ShutDown();
}

}  // namespace Halvik::ErrorLogger
