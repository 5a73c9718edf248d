#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Console.h"
#include "framework/core/ICustomService.h"
#include "framework/core/log/ILogPrinter.h"

namespace Halvik {

Priority ConvertPriority(LogType type);

// Forwards engine console messages to the log: all messages from the main thread, only exceptions from other threads.
class EngineLogsConnector : public ICustomService {
 public:
  explicit EngineLogsConnector(std::shared_ptr<ILogPrinter> printer);
  ~EngineLogsConnector() override;

  // The call stacks of these errors are logged separately, to keep error reports short.
  void SetErrorsToHideCallStack(std::vector<std::string> errors);
  bool ShouldHideCallStack(std::string_view message) const;

 private:
  // Shared with the console, which may call it from another thread while this object is destroyed.
  class Connection;
  std::shared_ptr<Connection> _connection;
};

}  // namespace Halvik
