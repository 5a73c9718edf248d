#include "engine/driver/Script.h"

#include <iomanip>
#include <sstream>

namespace Engine {

std::vector<ScriptLine> ReadScript(std::string_view text) {
  std::vector<ScriptLine> script;
  std::istringstream lines{std::string(text)};
  std::string line;
  for (int number = 1; std::getline(lines, line); ++number) {
    std::istringstream rest(line);
    ScriptLine read{.Number = number, .Words = {}};
    while ((rest >> std::ws).good() && rest.peek() != '#') {
      rest >> std::quoted(read.Words.emplace_back());
    }
    if (!read.Words.empty()) script.push_back(std::move(read));
  }
  return script;
}

}  // namespace Engine
