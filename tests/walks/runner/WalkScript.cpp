/*
 * Flattens a walk and its nested includes into one list of lines, each labelled with its origin,
 * and turns such lines back into text.
 */
#include "tests/walks/runner/WalkScript.h"

#include <iomanip>
#include <sstream>
#include <stdexcept>

#include "engine/base/File.h"
#include "engine/driver/Script.h"

namespace Walks {
namespace {

constexpr int MaxIncludeDepth = 10;

void AppendLines(const std::filesystem::path& file, int depth, std::vector<WalkLine>& lines) {
  // The walk itself has depth 0, so ten nested includes pass and the eleventh throws, which ends a
  // cycle.
  if (depth > MaxIncludeDepth) throw std::runtime_error(file.string() + " includes itself");
  const std::optional<std::string> text = Engine::ReadFile(file);
  if (!text) throw std::runtime_error("there is no file " + file.string());
  for (Engine::ScriptLine& line : Engine::ReadScript(*text)) {
    if (line.Words.front() == "include" && line.Words.size() == 2) {
      // A relative path counts from the including file's folder, not from the working directory.
      AppendLines(file.parent_path() / line.Words[1], depth + 1, lines);
    } else {
      lines.push_back({file.string() + ":" + std::to_string(line.Number), std::move(line.Words)});
    }
  }
}

}  // namespace

std::string WalkLine::ToString() const {
  std::ostringstream text;
  if (!Place.empty()) text << Place << ": ";
  for (std::size_t index = 0; index < Words.size(); ++index) {
    const std::string& word = Words[index];
    // Unquoted, an empty word would vanish and one with a space would read as two.
    const bool isPlain = !word.empty() && word.find_first_of(" #'\"\\") == word.npos;
    text << (index == 0 ? "" : " ");
    isPlain ? text << word : text << std::quoted(word);
  }
  return text.str();
}

std::vector<WalkLine> LoadWalk(const std::filesystem::path& file) {
  std::vector<WalkLine> lines;
  AppendLines(file, 0, lines);
  return lines;
}

}  // namespace Walks
