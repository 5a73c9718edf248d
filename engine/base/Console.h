#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>

#include "engine/base/FunctionRef.h"
#include "engine/base/Namespaces.h"

namespace Engine {

enum class LogType { Log, Warning, Error, Exception };

struct ConsoleMessage {
  LogType Type = LogType::Log;
  std::string Text;
  std::string StackTrace;
  std::string Context;  // scene path of the related object, or empty
};

// The engine's low-level log. Writes to the terminal and works without a logger. Thread-safe.
class Console {
 public:
  using Listener = std::function<void(const ConsoleMessage&)>;

  static void Write(LogType type, std::string_view text, std::string_view context = {});
  static void Write(ConsoleMessage message);

  // Logs an exception's type and message; by default, those of the one being handled.
  static void WriteException(std::string_view where, std::string_view context = {},
                             std::exception_ptr exception = std::current_exception());
  // Logs an exception that the action throws.
  static void CallGuarded(std::string_view where, FunctionRef<void()> action);

  // The first listener receives messages written on the main thread, the second those from all other threads. Each runs
  // on the writing thread. Pass null to detach.
  static void SetListeners(Listener onMainThread, Listener onOtherThreads);

  // Sets the minimum level printed to the terminal. Listeners receive all messages.
  static void SetTerminalLevel(LogType lowest);

  // The observer receives every message, on the writing thread, and also the lines that loggers pass to Observe. Set it
  // before other threads start.
  static void SetObserver(std::function<void(LogType, std::string_view)> observer);
  static void Observe(LogType type, std::string_view text);
};

// Describes an exception of any type, e.g. "std::runtime_error: message".
std::string DescribeException(std::exception_ptr exception = std::current_exception());

}  // namespace Engine
