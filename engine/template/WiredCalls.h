#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Engine {

// One call in an event attribute such as onClick="^.Choose(3); #tabs.Select"
struct WiredCall {
  std::string_view Target;                   // "^", "#tabs"
  std::string_view Handler;                  // "Choose"
  std::optional<std::string_view> Argument;  // "3"; if absent, the event's own argument is passed
};

// Throws std::runtime_error on a syntax error.
std::vector<WiredCall> ParseWiredCalls(std::string_view text);

}  // namespace Engine
