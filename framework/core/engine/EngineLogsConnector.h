#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Console.h"
#include "framework/core/ICustomService.h"
#include "framework/core/log/ILogPrinter.h"

namespace Halvik {

Priority ConvertPriority(LogType type);

// Brings what is written to the engine's console into the log: all of the main thread's, exceptions of the others.
class EngineLogsConnector : public ICustomService {
 public:
  explicit EngineLogsConnector(std::shared_ptr<ILogPrinter> printer);
  ~EngineLogsConnector() override;

  // The call stacks of these errors stand in lines of their own, so that reports of the errors stay short.
  void SetErrorsToHideCallStack(std::vector<std::string> errors);
  bool ShouldHideCallStack(std::string_view message) const;

 private:
  // Shared with the console, which may be calling on another thread while this object goes.
  class Connection;
  std::shared_ptr<Connection> _connection;
};

}  // namespace Halvik
