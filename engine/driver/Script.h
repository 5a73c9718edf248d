#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Engine {

struct ScriptLine {
  int Number = 0;
  std::vector<std::string> Words;  // a quoted string is one word, in which \" escapes a quote
};

// Skips blank and comment lines.
std::vector<ScriptLine> ReadScript(std::string_view text);

}  // namespace Engine
