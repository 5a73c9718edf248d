/*
 * Declares the access to the log files and their cleaner. LogIo serves as writer, reader and
 * manager at once, so one object can be handed to users that each need a single role. The cleaner
 * knows just the manager role and reaches the files through it.
 */
#pragma once

#include <memory>

#include "framework/core/log/ILogFiles.h"
#include "framework/core/time/Clocks.h"

namespace Halvik {

class IBackgroundWorker;
class IFileStorage;
class LogFileHandle;

// The log files: a new one for each run, "halvik/logs/<Unix seconds at start-up>.log".
class LogIo : public ILogWriter, public ILogReader, public ILogFilesManager {
 public:
  LogIo(std::shared_ptr<IFileStorage> fileStorage, const std::shared_ptr<IUnixTimeProvider>& unixTimeProvider,
        const std::shared_ptr<IBackgroundWorker>& backgroundWorker);

  void Write(std::string_view message) override;
  void Shutdown() override;

  std::optional<std::string> Read(const std::string& logFilePath) override;
  std::vector<std::string> GetLogFilePaths() const override;
  // Reads what has reached the file; lines still queued in the handle are not included.
  std::optional<std::string> ReadCurrent() override { return Read(_currentLogPath); }

  const std::string& CurrentLogPath() const override { return _currentLogPath; }
  bool RemoveLogFile(const std::string& logFilePath) override;

 private:
  // Keep the order of these three members: the path and then the handle are built from the ones
  // before them.
  const std::shared_ptr<IFileStorage> _fileStorage;
  const std::string _currentLogPath;
  const std::shared_ptr<LogFileHandle> _current;
};

class LogFilesCleaner : public ILogFilesCleaner {
 public:
  explicit LogFilesCleaner(std::shared_ptr<ILogFilesManager> logFilesManager)
      : _logFilesManager(std::move(logFilesManager)) {}

  std::int32_t CleanUp(std::int32_t keepLogsAmount) override;

 private:
  std::shared_ptr<ILogFilesManager> _logFilesManager;
};

}  // namespace Halvik
