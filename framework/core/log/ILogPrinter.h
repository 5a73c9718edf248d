#pragma once

#include <exception>
#include <string>
#include <string_view>

#include "engine/base/Object.h"
#include "framework/core/log/LogData.h"

namespace Halvik {

// Prints one line as it is, without showing it: for messages that come from where lines are shown.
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
  // Empty when there is nothing to say about it.
  virtual std::string GetContextString(const Object* context) const = 0;
};

}  // namespace Halvik
