#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Engine {

struct ScriptLine {
  int Number = 0;
  std::vector<std::string> Words;
};

// Splits a script into lines of words. Text in double or single quotes may contain spaces; in double quotes, a
// backslash escapes the next character. "#" starts a comment. Empty lines are left out.
std::vector<ScriptLine> ReadScript(std::string_view text);

// The form of a script command, such as {"wait object", "PATH [SECONDS]"}.
struct CommandSyntax {
  std::string_view Name;
  std::string_view Arguments;  // "[X]" is optional, "X..." may repeat

  bool Matches(const std::vector<std::string>& words) const;
  // The words after the name. Throws if there are too few or too many.
  std::vector<std::string> ArgumentsOf(const std::vector<std::string>& words) const;
};

}  // namespace Engine
