#pragma once

#include <optional>
#include <string>

#include "framework/core/log/LogData.h"

namespace Halvik::DevConsole {

class ICommandGatherer;

// Receives what the console prints. Messages are rich text.
class IConsoleOutput {
 public:
  virtual ~IConsoleOutput() = default;
  virtual void Print(Priority priority, const std::string& message) = 0;
};

// A cursor over the lines typed earlier.
class IHistory {
 public:
  virtual ~IHistory() = default;
  virtual std::optional<std::string> GetCurrent() const = 0;  // nullopt after the newest line
  virtual void MoveToNext() = 0;
  virtual void MoveToPrevious() = 0;
};

// Runs and completes typed lines. Main thread only.
class IShell {
 public:
  virtual ~IShell() = default;

  // An exception thrown by the command reaches the caller.
  virtual void Execute(const std::string& text) = 0;
  // Returns the completed line, and prints the candidates if there are several.
  virtual std::string AutoComplete(const std::string& text) = 0;
  // Returns the line in a form that is safe to show or log: the arguments of a command that takes a token are masked.
  virtual std::string WithoutSecrets(const std::string& text) const = 0;

  virtual IHistory& History() = 0;
  virtual ICommandGatherer& CommandGatherer() = 0;
  virtual void Print(Priority priority, const std::string& message) = 0;
};

}  // namespace Halvik::DevConsole
