#pragma once

#include <string>
#include <utility>

#include "framework/core/IEventData.h"

namespace Halvik::DevConsole {

// Empties the window's output.
struct ClearConsoleEvent : IEventData {};

// Raised each time the window opens.
struct ConsoleShowedEvent : IEventData {};

// Sets the window's info line. An empty text hides it.
struct ConsoleInfoEvent : IEventData {
  explicit ConsoleInfoEvent(std::string info) : Info(std::move(info)) {}
  std::string Info;
};

struct ConsoleFontSizeChangedEvent : IEventData {
  explicit ConsoleFontSizeChangedEvent(int fontSize) : FontSize(fontSize) {}
  int FontSize;
};

}  // namespace Halvik::DevConsole
