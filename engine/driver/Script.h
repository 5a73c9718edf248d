#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Engine {

struct ScriptLine {
  int Number = 0;
  std::vector<std::string> Words;  // what stands in quotes is one, in which \" is a quote
};

// Lines with nothing to do are left out.
std::vector<ScriptLine> ReadScript(std::string_view text);

}  // namespace Engine
