/*
 * Parses one template's XML and collects its errors by line. The parser works on its own copy of
 * the text, so a name pointer minus the start of that copy is an offset that also fits the
 * untouched original.
 */
#include "engine/template/TemplateFile.h"

#include <algorithm>

namespace Engine {

TemplateFile::TemplateFile(std::string name, std::string text)
    : _name(std::move(name)), _text(std::move(text)), _parsed(_text) {
  const pugi::xml_parse_result result =
      _document.load_buffer_inplace(_parsed.data(), _parsed.size(), pugi::parse_default, pugi::encoding_utf8);
  _hasSyntaxError = !result;
  if (_hasSyntaxError) _errors.try_emplace({LineAt(static_cast<std::size_t>(result.offset)), result.description()});
}

void TemplateFile::CheckRoot(std::string_view name) {
  const pugi::xml_node root = Root();
  if (!root) return;
  if (root.name() != std::string_view("template")) Report(root, "the outermost element must be a <template>");
  if (root.attribute("name").value() != name) {
    Report(root, "the template name must match the file name: name=\"" + std::string(name) + "\"");
  }
}

void TemplateFile::Report(const char* place, std::string_view message) {
  _errors.try_emplace({LineAt(static_cast<std::size_t>(place - _parsed.data())), std::string(message)});
}

std::size_t TemplateFile::LineAt(std::size_t offset) const {
  const std::string_view before = std::string_view(_text).substr(0, offset);
  return 1 + static_cast<std::size_t>(std::ranges::count(before, '\n'));
}

std::vector<std::string> TemplateFile::TakeErrors() {
  std::vector<std::string> lines;
  for (auto& [error, isTaken] : _errors) {
    // Returned errors stay in the map as taken, so an identical report on the same line is not
    // returned again.
    if (!std::exchange(isTaken, true)) lines.push_back(_name + ":" + std::to_string(error.first) + ": " + error.second);
  }
  return lines;
}

}  // namespace Engine
