#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Engine {

enum class LogType { Log, Warning, Error, Exception };

struct ConsoleMessage {
  LogType Type = LogType::Log;
  std::string Text;
  std::string StackTrace;
  std::string Context;  // scene path of the object that the message is about, or empty
};

// The engine's own log: what the player's terminal shows, and what is left when no logger exists. Safe on any thread.
class Console {
 public:
  using Listener = std::function<void(const ConsoleMessage&)>;

  static void Write(LogType type, std::string_view text, std::string_view context = {});
  static void Write(ConsoleMessage message);

  // The exception that is being handled, as one message with its type and text.
  static void WriteException(std::string_view where, std::exception_ptr exception = std::current_exception());

  // Each message reaches one of the two: the first listener hears those written on the main thread, there; the second
  // those of all other threads, on the writing thread. None detaches.
  static void SetListeners(Listener onMainThread, Listener onOtherThreads);

  // Only messages of this type and above reach the terminal; all reach the listeners.
  static void SetTerminalLevel(LogType lowest);
};

// "std::runtime_error: text", for any exception, also one that is none of ours.
std::string Describe(std::exception_ptr exception = std::current_exception());

}  // namespace Engine
