#pragma once

#include <cstdint>
#include <exception>
#include <stdexcept>
#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

enum class Priority : std::int16_t { Debug, Trace, Info, Warning, Error, Exception };

// A log line, as passed to log listeners.
struct LogData {
  Halvik::Priority Priority = Halvik::Priority::Info;
  std::string Message;  // as written to the log file, including the newline
  std::string Logs;     // recent lines, filled in by error reporters
};

// Wraps an exception that was already logged, so that it is not logged again.
class LoggedException : public std::runtime_error {
 public:
  explicit LoggedException(std::exception_ptr inner)
      : std::runtime_error("look at inner exception"), Inner(std::move(inner)) {}

  std::exception_ptr Inner;
};

}  // namespace Halvik
