/*
 * Queues reports for the crash service and filters the events that the service captures itself.
 * SaveIssue asks the rules on the caller's thread and hands accepted entries to a pool thread,
 * where Send builds an event, Convert completes it and the service captures it. The service then
 * calls BeforeSend, which leads into Convert again; CONVERTED_TAG lets such an event through
 * unchanged. Events that the service creates by itself meet the rules there. Without a crash
 * service SaveIssue does nothing, and after ShutDown Convert rejects everything.
 */
#include "framework/diagnostics/errors/CrashReportErrorLogger.h"

#include "engine/base/Console.h"
#include "engine/base/Format.h"
#include "engine/base/TypeName.h"

namespace Halvik::ErrorLogger {

namespace {

constexpr std::int32_t MaxSaveMilliseconds = 2000;
constexpr std::size_t MaxMessageInActionName = 200;

thread_local bool isReporting = false;

// Runs a step of reporting, unless this thread is already in one: whatever reporting logs must not be reported in turn.
template <class F>
void ReportWithoutFeedback(F step) {
  // An inner call returns without clearing the flag, which still belongs to the outer step.
  if (std::exchange(isReporting, true)) return;
  try {
    step();
  } catch (...) {
    Services::Log()->Info("cannot report an error: " + DescribeException());
  }
  isReporting = false;
}

bool IsLoggedException(const std::exception_ptr& exception) {
  // The type behind an exception_ptr shows only when it is rethrown. Null gives false.
  try {
    if (exception) std::rethrow_exception(exception);
  } catch (const LoggedException&) {
    return true;
  } catch (...) {
  }
  return false;
}

}  // namespace

std::shared_ptr<CrashReportErrorLogger> CrashReportErrorLogger::Create(ServiceLocator& core, Setup setup) {
  const auto logger = std::make_shared<CrashReportErrorLogger>(core, std::move(setup));
  core.AddService<IErrorLogger>(logger);
  if (auto* service = core.TryGetService<ICrashService>()) {
    CrashServiceOptions options;
    ErrorLoggerSettings::Configure(options);
    // Holds a weak pointer, because the logger owns the service and the service keeps this
    // callback; a shared one would keep both alive. Once the logger is gone, events are dropped.
    options.BeforeSend = [weak = std::weak_ptr(logger)](CrashEvent& event) {
      const auto self = weak.lock();
      return self && self->BeforeSend(event);
    };
    service->Initialize(std::move(options));
    logger->_service = service->shared_from_this();
  }
  return logger;
}

CrashReportErrorLogger::CrashReportErrorLogger(const ServiceLocator& core, Setup setup)
    : _setup(std::move(setup)), _gameVersion(core.GameVersion), _worker(core.BackgroundWorker) {}

void CrashReportErrorLogger::SetUserData(const std::string& key, const std::string& value) {
  if (_isShutDown || key.empty()) return;
  const std::scoped_lock lock(_tagsLock);
  _tags[key] = value;
}

bool CrashReportErrorLogger::IsErrorNeglected(const std::string& error) {
  return _isShutDown || _setup.Rules->IsErrorNeglected(error);
}

void CrashReportErrorLogger::SaveIssue(const std::string& name, const std::optional<std::string>& logs) {
  // The placeholder is not empty, so Convert does not add the current excerpt. An empty string in
  // logs has no such effect: Send skips it and the current excerpt is attached.
  SaveIssue({.Priority = Priority::Error, .Message = name, .Logs = logs.value_or("<no logs>")});
}

void CrashReportErrorLogger::SaveIssue(const LogData& entry) {
  if (_isShutDown || entry.Message.empty() || !_service) return;
  ReportWithoutFeedback([&] {
    const std::optional<VerifiedMessage> verified = _setup.Rules->ShouldSendMessage(entry.Message);
    if (!verified) return;
    const auto send = [self = shared_from_this(), entry, verified](IDispatcher&, IThreadRun& run) {
      // A slow service must not make the pool log an error, which would be reported too.
      run.NetworkRequestWait();
      // The flag is per thread, so the pool thread needs its own guard. The guard also swallows
      // exceptions, so NetworkRequestResume is reached even if sending fails.
      ReportWithoutFeedback([&] { self->Send(entry, *verified); });
      run.NetworkRequestResume();
    };
    const std::string name = Format("{0} - saving issue - {1}", FullTypeName(typeid(*this)),
                                    verified->Cleared.substr(0, MaxMessageInActionName));
    _worker->TryExecuteOnBackgroundThread(send, name, MaxSaveMilliseconds, true);
  });
}

void CrashReportErrorLogger::Send(const LogData& entry, const VerifiedMessage& verified) {
  CrashEvent event{.Message = entry.Message, .Level = ConvertLevel(entry.Priority)};
  if (!entry.Logs.empty()) event.Extra["logs"] = entry.Logs;
  if (Convert(event, verified)) _service->Capture(std::move(event));
}

void CrashReportErrorLogger::ShutDown() {
  // Only the first call closes the service. The flag is set before Close, so Convert drops events
  // that are sent during closing.
  if (!_isShutDown.exchange(true) && _service) _service->Close();
}

bool CrashReportErrorLogger::BeforeSend(CrashEvent& event) {
  return Convert(event, {});
}

CrashEventLevel CrashReportErrorLogger::ConvertLevel(Priority priority) {
  if (priority == Priority::Exception) return CrashEventLevel::Fatal;
  if (priority == Priority::Error) return CrashEventLevel::Error;
  if (priority == Priority::Warning) return CrashEventLevel::Warning;
  return priority == Priority::Info ? CrashEventLevel::Info : CrashEventLevel::Debug;
}

bool CrashReportErrorLogger::Convert(CrashEvent& event, std::optional<VerifiedMessage> verified) {
  if (_isShutDown) return false;
  const std::string text =
      event.Message.empty() && event.Exception ? DescribeException(event.Exception) : event.Message;
  if (text.empty()) return false;
  if (event.Tags.contains(CONVERTED_TAG)) return true;
  // Relies on the enum running from Debug up to Fatal; an event without a level passes.
  if ((event.Level && *event.Level < CrashEventLevel::Warning) || IsLoggedException(event.Exception)) return false;
  if (!verified) verified = _setup.Rules->ShouldSendMessage(text);
  if (!verified || verified->Cleared.empty()) return false;

  event.Message = verified->Cleared;
  if (_setup.UserId) event.UserId = _setup.UserId();
  event.Release = _gameVersion;
  event.Fingerprint = {verified->Crc};
  if (_setup.Logs && !event.Extra.contains("logs")) event.Extra["logs"] = _setup.Logs->GetLastLogs();
  if (_setup.ServerName) event.ServerName = _setup.ServerName();
  {
    const std::scoped_lock lock(_tagsLock);
    // User tags replace equal keys of the event; the number tags and CONVERTED_TAG are written
    // later and win over them. Numbers "17" and "3" become num_0 = 17 and num_1 = 3.
    for (const auto& [key, value] : _tags) event.Tags[key] = value;
  }
  for (std::size_t index = 0; index < verified->Numbers.size(); ++index) {
    event.Tags[Format("num_{0}", index)] = verified->Numbers[index];
  }
  event.Tags[CONVERTED_TAG] = DeviceInfo::IsProdBuild() ? "true" : "false";
  return true;
}

}  // namespace Halvik::ErrorLogger
