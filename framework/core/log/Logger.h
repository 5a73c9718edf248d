#pragma once

#include <atomic>

#include "framework/core/ILogger.h"
#include "framework/core/WeakEvent.h"
#include "framework/core/log/ILogFiles.h"
#include "framework/core/log/ILogPrinter.h"
#include "framework/core/time/Clocks.h"

namespace Halvik {

class IBackgroundWorker;
class IFileStorage;
class LogIo;

// Formats each message as "[seconds since start-up] [Unix time] [frame] text" and sends it to the log file, the
// LogAdded listeners and the viewer. A negative frame number marks a line from a background thread.
class Logger : public ILogger, public ILogPrinter, public std::enable_shared_from_this<Logger> {
 public:
  Logger(std::shared_ptr<IUnixTimeProvider> unixTimeProvider, std::shared_ptr<ITimestampGenerator> timestampGenerator,
         std::shared_ptr<IFrameCountProvider> frameCountProvider, std::shared_ptr<IFileStorage> fileStorage,
         std::shared_ptr<ILogViewer> logViewer = nullptr);
  ~Logger() override;

  // Opens this run's log file. Returns null if there is no file storage.
  std::shared_ptr<LogIo> Initialize(std::shared_ptr<IBackgroundWorker> backgroundWorker);
  // Flushes the log. Later lines are written synchronously.
  void Shutdown();

  // Raised for each line, on the thread that logs.
  WeakEvent<LogData> LogAdded;
  std::atomic<bool> IsVerboseMode{true};

  void Info(std::string_view text, const Object* context = nullptr) override;
  void Warning(std::string_view text, LogLines lines = {}, const Object* context = nullptr) override;
  void Error(std::string_view text, LogLines lines = {}, const Object* context = nullptr) override;
  void Exception(std::exception_ptr e, LogLines lines = {}, const Object* context = nullptr) override;
  void Debug(std::string_view text, const Object* context = nullptr) override;
  void DebugWarning(std::string_view text, LogLines lines = {}, const Object* context = nullptr) override;
  std::shared_ptr<ILogger> GetWrapper(std::string_view name) override;

  void PrintMessage(Priority priority, std::string_view message, const Object* context = nullptr,
                    std::exception_ptr exception = nullptr) override;
  // Bypasses the listeners and the viewer. For verbose library output.
  void PrintMessageToFileOnly(Priority priority, std::string_view message, std::exception_ptr exception = nullptr);

 private:
  struct Targets {
    bool Viewer;
    bool Event;
  };
  void Print(Priority priority, std::string_view message, const Object* context, std::exception_ptr exception,
             Targets targets);
  void PrintDetails(std::string_view source, LogLines lines, const Object* context, bool withStack);
  std::string MakeLine(Priority priority, std::string_view message) const;

  const std::shared_ptr<IUnixTimeProvider> _unixTimeProvider;
  const std::shared_ptr<ITimestampGenerator> _timestampGenerator;
  const std::shared_ptr<IFrameCountProvider> _frameCountProvider;
  const std::shared_ptr<IFileStorage> _fileStorage;
  const std::shared_ptr<ILogViewer> _logViewer;
  std::shared_ptr<LogIo> _logIo;
  std::atomic<ILogWriter*> _logWriter{nullptr};  // set once, while other threads may be logging
};

}  // namespace Halvik
