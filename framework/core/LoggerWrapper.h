#pragma once

#include <string>

#include "framework/core/ILogger.h"

namespace Halvik {

// Prefixes messages with a component's tag.
class LoggerWrapper : public ILogger {
 public:
  // The wrapped logger is shared by all wrappers around it.
  LoggerWrapper(std::shared_ptr<ILogger> logger, std::string_view name);

  void Info(std::string_view text, const Object* context) override;
  void Warning(std::string_view text, LogLines lines, const Object* context) override;
  void Error(std::string_view text, LogLines lines, const Object* context) override;
  void Exception(std::exception_ptr e, LogLines lines, const Object* context) override;
  void Debug(std::string_view text, const Object* context) override;
  void DebugWarning(std::string_view text, LogLines lines, const Object* context) override;  // without the tag
  std::shared_ptr<ILogger> GetWrapper(std::string_view name) override;

 private:
  std::string Tagged(std::string_view text) const;

  std::shared_ptr<ILogger> _logger;
  std::string _prefix;
};

}  // namespace Halvik
