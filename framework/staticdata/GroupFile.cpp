/*
 * Builds the path of a group's file and reads a line's key and the counts of a header.
 */
#include "framework/staticdata/GroupFile.h"

#include <charconv>

namespace Halvik::GroupFile {

std::string PathOf(std::string_view groupName) {
  return std::string(Folder).append("/").append(groupName).append(".txt");
}

std::string_view GetId(std::string_view line) {
  const std::size_t comma = line.find(',');
  return comma == std::string_view::npos ? std::string_view() : line.substr(0, comma);
}

DataInfo DataInfo::Parse(std::string_view text) {
  // Skips separators and reads one number. "|2|340" gives 2 and leaves "|340", from which the next
  // call gives 340. Exhausted text, other characters and negative numbers give no value.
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
