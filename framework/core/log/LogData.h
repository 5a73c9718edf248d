#pragma once

#include <cstdint>
#include <exception>
#include <stdexcept>
#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

enum class Priority : std::int16_t { Debug, Trace, Info, Warning, Error, Exception };

// One line of the log, for those who listen to it.
struct LogData {
  Halvik::Priority Priority = Halvik::Priority::Info;
  std::string Message;  // as it stands in the log file, with its line end
  std::string Logs;     // room for recent lines; whoever builds a report fills it
};

// An exception that stands in the log already: it is never logged again.
class LoggedException : public std::runtime_error {
 public:
  explicit LoggedException(std::exception_ptr inner)
      : std::runtime_error("look at inner exception"), Inner(std::move(inner)) {}

  std::exception_ptr Inner;
};

}  // namespace Halvik
