#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Namespaces.h"

// Interfaces to the log files. Paths are relative to the data folder.

namespace Halvik {

class ILogWriter {
 public:
  virtual ~ILogWriter() = default;
  virtual void Write(std::string_view message) = 0;  // never waits for the disk
  virtual void Shutdown() = 0;
};

class ILogReader {
 public:
  virtual ~ILogReader() = default;
  virtual std::optional<std::string> Read(const std::string& logFilePath) = 0;
  virtual std::vector<std::string> GetLogFilePaths() const = 0;
  virtual std::optional<std::string> ReadCurrent() = 0;
};

class ILogFilesManager {
 public:
  virtual ~ILogFilesManager() = default;
  virtual std::vector<std::string> GetLogFilePaths() const = 0;
  virtual const std::string& CurrentLogPath() const = 0;
  virtual bool RemoveLogFile(const std::string& logFilePath) = 0;
};

class ILogFilesCleaner {
 public:
  virtual ~ILogFilesCleaner() = default;
  // Removes the oldest files, keeping `keepLogsAmount` besides the current one. Returns the number removed.
  virtual std::int32_t CleanUp(std::int32_t keepLogsAmount) = 0;
};

}  // namespace Halvik
