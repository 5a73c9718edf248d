#pragma once

#include <optional>
#include <string>
#include <vector>

#include "framework/core/ICustomService.h"
#include "framework/core/log/LogData.h"

namespace Halvik::ErrorLogger {

// Turns log entries and named issues into reports. Thread-safe; never throws.
class IErrorLogger : public ICustomService {
 public:
  // Adds a tag to every later report.
  virtual void SetUserData(const std::string& key, const std::string& value) = 0;
  // Returns true if the message would be dropped as empty or ignored.
  virtual bool IsErrorNeglected(const std::string& error) = 0;
  virtual void SaveIssue(const LogData& entry) = 0;
  // Reports an error with the given log excerpt instead of the current one.
  virtual void SaveIssue(const std::string& name, const std::optional<std::string>& logs) = 0;
  // Stops reporting for the rest of the process.
  virtual void ShutDown() = 0;
  virtual void SetIgnoredErrors(std::vector<std::string> errors) = 0;
};

}  // namespace Halvik::ErrorLogger
