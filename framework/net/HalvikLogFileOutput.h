#pragma once

#include <memory>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Halvik {

class Logger;

// The lowest level of socket log entries that are kept.
enum class LogLevel { All, Information, Warning, Error, Exception, None };

// Writes the log of the WebSocket connections to the log file, without showing it in the console. Any thread.
class HalvikLogFileOutput {
 public:
  HalvikLogFileOutput(const std::shared_ptr<Logger>& logger, LogLevel level);

  bool IsKept(LogLevel level) const { return level >= _level; }
  void Write(LogLevel level, std::string_view entry) const;  // ignores entries that are not kept

 private:
  const std::weak_ptr<Logger> _logger;
  const LogLevel _level;
};

}  // namespace Halvik
