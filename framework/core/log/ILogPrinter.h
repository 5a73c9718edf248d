#pragma once

#include <exception>
#include <string>
#include <string_view>

#include "engine/base/Object.h"
#include "framework/core/log/LogData.h"

namespace Halvik {

// Logs a line without passing it to the viewer. For messages that originate in the console.
class ILogPrinter {
 public:
  virtual ~ILogPrinter() = default;
  virtual void PrintMessage(Priority priority, std::string_view message, const Object* context = nullptr,
                            std::exception_ptr exception = nullptr) = 0;
};

// Shows lines while the program runs. Called on the thread that logs.
class ILogViewer {
 public:
  virtual ~ILogViewer() = default;
  virtual void Print(bool isVerboseMode, Priority priority, std::exception_ptr exception, std::string_view message,
                     const Object* context) = 0;
  // Returns an empty string if the context has no description.
  virtual std::string GetContextString(const Object* context) const = 0;
};

}  // namespace Halvik
