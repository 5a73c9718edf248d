#pragma once

#include <exception>
#include <initializer_list>
#include <memory>
#include <string_view>

#include "engine/base/Object.h"

namespace Halvik {

using LogLines = std::initializer_list<std::string_view>;

// A thread-safe logger. Each component obtains its own tagged logger from GetWrapper.
class ILogger {
 public:
  virtual ~ILogger() = default;

  // `context` is the scene object that the line is about; `lines` are written before the text.
  virtual void Info(std::string_view text, const Object* context = nullptr) = 0;
  virtual void Warning(std::string_view text, LogLines lines = {}, const Object* context = nullptr) = 0;
  virtual void Error(std::string_view text, LogLines lines = {}, const Object* context = nullptr) = 0;
  virtual void Exception(std::exception_ptr e, LogLines lines = {}, const Object* context = nullptr) = 0;
  virtual void Debug(std::string_view text, const Object* context = nullptr) = 0;
  virtual void DebugWarning(std::string_view text, LogLines lines = {}, const Object* context = nullptr) = 0;

  // Returns a logger that prefixes every message with "[name] ".
  virtual std::shared_ptr<ILogger> GetWrapper(std::string_view name) = 0;
};

// Returns a tagged logger that is safe to use at any time. While there are no services it writes to the engine console.
std::shared_ptr<ILogger> LoggerFor(std::string_view tag);

}  // namespace Halvik
