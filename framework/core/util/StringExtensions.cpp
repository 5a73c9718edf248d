/*
 * Converts identifiers, splits text into lines, repairs UTF-8 and formats without throwing
 * FormatError. The line functions hand out views of the given text, so the text must outlive them.
 */
#include "framework/core/util/StringExtensions.h"

#include <algorithm>
#include <cstdint>

#include "engine/base/TypeName.h"
#include "engine/base/Utf8.h"
#include "framework/core/util/StringUtils.h"

namespace Halvik {

std::string ToUnderscore(std::string_view camelCase) {
  std::string result = StringUtils::CamelCaseToUnderscore(camelCase);
  for (char& c : result) {
    // Bytes of multi-byte UTF-8 characters lie outside this range and stay unchanged.
    if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
  }
  return result;
}

std::vector<std::string_view> SplitByNewLine(std::string_view text) {
  std::vector<std::string_view> lines;
  if (text.empty()) return lines;
  while (true) {
    const std::size_t end = text.find_first_of("\r\n");
    lines.push_back(text.substr(0, end));
    if (end == std::string_view::npos) return lines;
    // "\r\n" is one line end: "a\r\n\nb" gives "a", "" and "b".
    text.remove_prefix(end + (text.substr(end).starts_with("\r\n") ? 2 : 1));
  }
}

void ForEachLine(std::string_view text, FunctionRef<void(std::string_view line)> action) {
  // Most files contain no '\r', and searching for one character is much faster than for two.
  const std::string_view ends = text.find('\r') == std::string_view::npos ? "\n" : "\r\n";
  while (!text.empty()) {
    const std::size_t end = ends.size() == 1 ? text.find('\n') : text.find_first_of(ends);
    // Without a further line end, `end` is npos and substr passes the whole rest as the last line.
    action(text.substr(0, end));
    if (end == std::string_view::npos) return;
    text.remove_prefix(end + (text.substr(end, 2) == "\r\n" ? 2 : 1));
  }
}

std::string GetUTF8OnlyString(std::string_view text) {
  return Utf8::ReplaceInvalid(text, U'|');
}

std::string SafeFormatList(std::string_view format, std::span<const FormatArgument> arguments) {
  try {
    // Only FormatError is handled; other exceptions reach the caller.
    return FormatList(format, arguments);
  } catch (const FormatError& error) {
    std::string all;
    for (std::size_t i = 0; i < arguments.size(); ++i) all.append(i == 0 ? "" : ",").append(TextOf(arguments[i]));
    // Exceptions carry no call stack, so that field is empty.
    return Format("{0} => {1}\n\nstacktrace:{2}\n\n msg:{3} args:{4}", ShortTypeName(typeid(error)), error.what(), "",
                  format, all);
  }
}

}  // namespace Halvik
