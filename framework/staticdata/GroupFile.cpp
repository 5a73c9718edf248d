#include "framework/staticdata/GroupFile.h"

#include <charconv>

namespace Halvik::GroupFile {

std::string PathOf(std::string_view groupName) {
  return std::string(Folder).append("/").append(groupName).append(".txt");
}

void ForEachLine(std::string_view text, FunctionRef<void(std::string_view line)> action) {
  // Files that our own tools wrote have none, and looking for one character is much faster than for two.
  const std::string_view ends = text.find('\r') == std::string_view::npos ? "\n" : "\r\n";
  while (!text.empty()) {
    const std::size_t end = ends.size() == 1 ? text.find('\n') : text.find_first_of(ends);
    action(text.substr(0, end));
    if (end == std::string_view::npos) return;
    text.remove_prefix(end + (text.substr(end, 2) == "\r\n" ? 2 : 1));
  }
}

std::string_view GetId(std::string_view line) {
  const std::size_t comma = line.find(',');
  return comma == std::string_view::npos ? std::string_view() : line.substr(0, comma);
}

DataInfo DataInfo::Parse(std::string_view text) {
  auto next = [&]() -> std::optional<std::int32_t> {
    text.remove_prefix(std::min(text.find_first_not_of('|'), text.size()));
    std::int32_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || number < 0) return std::nullopt;
    text.remove_prefix(static_cast<std::size_t>(end - text.data()));
    return number;
  };
  DataInfo info;
  info.IndexCount = next();
  if (info.IndexCount) info.TotalCount = next();
  return info;
}

}  // namespace Halvik::GroupFile
