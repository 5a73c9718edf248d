#pragma once

#include <exception>
#include <initializer_list>
#include <memory>
#include <string_view>

#include "engine/base/Object.h"

namespace Halvik {

using LogLines = std::initializer_list<std::string_view>;

// Where every component writes what happened. A component asks once for a wrapper of its own, with its tag. Safe on any
// thread.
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

  // A logger that puts "[name] " before every text.
  virtual std::shared_ptr<ILogger> GetWrapper(std::string_view name) = 0;
};

// The services' logger with a tag, for code that may run before they are there or after they went: then it writes to
// the engine's console.
std::shared_ptr<ILogger> LoggerFor(std::string_view tag);

}  // namespace Halvik
