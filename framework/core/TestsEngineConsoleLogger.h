#pragma once

#include "framework/core/ILogger.h"

namespace Halvik {

// Writes to the engine's console only: for code that runs before there are services, or without them.
class TestsEngineConsoleLogger : public ILogger {
 public:
  void Info(std::string_view text, const Object* context) override;
  void Warning(std::string_view text, LogLines lines, const Object* context) override;
  void Error(std::string_view text, LogLines lines, const Object* context) override;
  void Exception(std::exception_ptr e, LogLines lines, const Object* context) override;
  void Debug(std::string_view text, const Object* context) override;
  void DebugWarning(std::string_view text, LogLines lines, const Object* context) override;
  std::shared_ptr<ILogger> GetWrapper(std::string_view name) override;
};

}  // namespace Halvik
