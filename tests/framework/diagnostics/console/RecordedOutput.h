/*
 * Collects what a console prints into one string that tests can compare, and empties it whenever
 * it is taken.
 */
#pragma once

#include <string>
#include <utility>

#include "framework/diagnostics/console/IShell.h"

namespace Halvik::DevConsole {

// Records each print as "[priority] message".
class RecordedOutput : public IConsoleOutput {
 public:
  void Print(Priority priority, const std::string& message) override {
    // Indexed by the priority's value, so the order must match the enum.
    constexpr const char* Names[] = {"debug", "trace", "info", "warning", "error", "exception"};
    _text += "[" + std::string(Names[static_cast<int>(priority)]) + "] " + message;
  }
  std::string Take() { return std::exchange(_text, {}); }

 private:
  std::string _text;
};

}  // namespace Halvik::DevConsole
