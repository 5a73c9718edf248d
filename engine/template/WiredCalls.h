#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Engine {

// One call of an event's attribute: onClick="^.Choose(3); #tabs.Select"
struct WiredCall {
  std::string_view Target;                   // "^", "#tabs"
  std::string_view Handler;                  // "Choose"
  std::optional<std::string_view> Argument;  // "3"; none: the event's own, if the handler takes one
};

// Throws std::runtime_error when the text is not written like that.
std::vector<WiredCall> ParseWiredCalls(std::string_view text);

}  // namespace Engine
