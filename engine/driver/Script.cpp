/*
 * Turns script text into numbered lines of words and fits such words to command forms. ReadScript
 * takes each line apart through ReadScriptWord. A CommandSyntax then works on the words of one
 * line: Matches must hold before ArgumentsOf is called, because the latter skips the name without
 * checking it.
 */
#include "engine/driver/Script.h"

#include <algorithm>
#include <cctype>
#include <iomanip>
#include <sstream>
#include <stdexcept>

namespace Engine {
namespace {

// Counts separators, so the words of a form must have exactly one space between them: "wait
// object" gives 2.
std::size_t CountSyntaxWords(std::string_view text) {
  return text.empty() ? 0 : static_cast<std::size_t>(std::ranges::count(text, ' ')) + 1;
}

// Quoted and bare parts that touch join into one word, so a"b c"d becomes ab cd.
std::string ReadScriptWord(std::istream& line) {
  std::string word;
  for (int next = line.peek(); next != EOF && !std::isspace(next); next = line.peek()) {
    std::string quoted;
    if (next == '"') {
      line >> std::quoted(quoted);
    } else if (next == '\'') {
      std::getline(line.ignore(), quoted, '\'');
    } else {
      word += static_cast<char>(line.get());
    }
    word += quoted;
  }
  return word;
}

}  // namespace

std::vector<ScriptLine> ReadScript(std::string_view text) {
  std::vector<ScriptLine> script;
  std::istringstream lines{std::string(text)};
  std::string line;
  for (int number = 1; std::getline(lines, line); ++number) {
    std::istringstream rest(line);
    ScriptLine read{.Number = number, .Words = {}};
    // Skipping blanks first keeps trailing ones from adding an empty word. A # counts only where a
    // word would start, so a#b stays whole.
    while ((rest >> std::ws).good() && rest.peek() != '#') {
      read.Words.push_back(ReadScriptWord(rest));
    }
    if (!read.Words.empty()) script.push_back(std::move(read));
  }
  return script;
}

bool CommandSyntax::Matches(const std::vector<std::string>& words) const {
  std::string name;
  for (std::size_t index = 0; index < std::min(CountSyntaxWords(Name), words.size()); ++index) {
    name += (index == 0 ? "" : " ") + words[index];
  }
  return name == Name;
}

std::vector<std::string> CommandSyntax::ArgumentsOf(const std::vector<std::string>& words) const {
  std::vector<std::string> arguments(words.begin() + static_cast<std::ptrdiff_t>(CountSyntaxWords(Name)), words.end());
  const std::size_t named = CountSyntaxWords(Arguments);
  // Each bracket makes one argument optional: "PATH [SECONDS]" names 2 and requires 1.
  const std::size_t required = named - static_cast<std::size_t>(std::ranges::count(Arguments, '['));
  const bool repeats = Arguments.find("...") != std::string_view::npos;
  if (arguments.size() < required || (arguments.size() > named && !repeats)) {
    throw std::runtime_error("usage: " + std::string(Name) + " " + std::string(Arguments));
  }
  return arguments;
}

}  // namespace Engine
