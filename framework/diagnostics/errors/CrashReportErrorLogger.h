#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>

#include "framework/diagnostics/errors/ICrashService.h"
#include "framework/diagnostics/errors/IErrorLogger.h"
#include "framework/diagnostics/errors/LogsReader.h"
#include "framework/diagnostics/errors/VerificationUtils.h"

namespace Halvik::ErrorLogger {

// Sends reports to the crash-reporting service, and puts the events that the service captures by itself through the
// same rules.
class CrashReportErrorLogger : public IErrorLogger, public std::enable_shared_from_this<CrashReportErrorLogger> {
 public:
  static constexpr const char* CONVERTED_TAG = "halvik_converted";  // its value is "true" in production builds

  struct Setup {
    std::shared_ptr<VerificationUtils> Rules;
    std::shared_ptr<LogsReader> Logs;
    // Called from any thread.
    std::function<std::string()> UserId;
    std::function<std::string()> ServerName;
  };

  // Registers the logger as a service and initializes the crash-reporting service, if there is one.
  static std::shared_ptr<CrashReportErrorLogger> Create(ServiceLocator& core, Setup setup);
  CrashReportErrorLogger(const ServiceLocator& core, Setup setup);

  void SetUserData(const std::string& key, const std::string& value) override;
  bool IsErrorNeglected(const std::string& error) override;
  void SaveIssue(const LogData& entry) override;
  void SaveIssue(const std::string& name, const std::optional<std::string>& logs) override;
  void ShutDown() override;
  void SetIgnoredErrors(std::vector<std::string> errors) override { _setup.Rules->SetIgnoredErrors(std::move(errors)); }

  bool BeforeSend(CrashEvent& event);
  static CrashEventLevel ConvertLevel(Priority priority);

 private:
  void Send(const LogData& entry, const VerifiedMessage& verified);
  // Completes the event. Returns false if it must not be sent.
  bool Convert(CrashEvent& event, std::optional<VerifiedMessage> verified);

  const Setup _setup;
  const std::string _gameVersion;
  const std::shared_ptr<IBackgroundWorker> _worker;
  std::shared_ptr<ICrashService> _service;
  std::mutex _tagsLock;
  std::map<std::string, std::string> _tags;
  std::atomic<bool> _isShutDown = false;
};

}  // namespace Halvik::ErrorLogger
