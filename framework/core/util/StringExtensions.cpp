#include "framework/core/util/StringExtensions.h"

#include <algorithm>
#include <cstdint>

#include "engine/base/TypeName.h"
#include "framework/core/util/StringUtils.h"

namespace Halvik {
namespace {

// The length of a leading byte sequence, and whether it is valid UTF-8.
struct Piece {
  std::size_t Length;
  bool IsCharacter;
};

Piece FirstPiece(std::string_view text) {
  const auto first = static_cast<unsigned char>(text[0]);
  if (first < 0x80) return {1, true};
  if (first < 0xC0 || first > 0xF7) return {1, false};
  const std::size_t wanted = first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
  std::uint32_t code = first & (0x7F >> wanted);
  for (std::size_t at = 1; at < wanted; ++at) {
    if (at == text.size() || (text[at] & 0xC0) != 0x80) return {at, false};
    code = code << 6 | (text[at] & 0x3F);
  }
  constexpr std::uint32_t Smallest[] = {0, 0, 0x80, 0x800, 0x10000};
  const bool isSurrogate = code >= 0xD800 && code < 0xE000;
  return {wanted, code >= Smallest[wanted] && code <= 0x10FFFF && !isSurrogate};
}

}  // namespace

std::string ToUnderscore(std::string_view camelCase) {
  std::string result = StringUtils::CamelCaseToUnderscore(camelCase);
  for (char& c : result) {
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
    text.remove_prefix(end + (text.substr(end).starts_with("\r\n") ? 2 : 1));
  }
}

void ForEachLine(std::string_view text, FunctionRef<void(std::string_view line)> action) {
  // Most files contain no '\r', and searching for one character is much faster than for two.
  const std::string_view ends = text.find('\r') == std::string_view::npos ? "\n" : "\r\n";
  while (!text.empty()) {
    const std::size_t end = ends.size() == 1 ? text.find('\n') : text.find_first_of(ends);
    action(text.substr(0, end));
    if (end == std::string_view::npos) return;
    text.remove_prefix(end + (text.substr(end, 2) == "\r\n" ? 2 : 1));
  }
}

std::string GetUTF8OnlyString(std::string_view text) {
  std::string result;
  result.reserve(text.size());
  while (!text.empty()) {
    const Piece piece = FirstPiece(text);
    result += piece.IsCharacter ? text.substr(0, piece.Length) : "|";
    text.remove_prefix(piece.Length);
  }
  return result;
}

std::string SafeFormatList(std::string_view format, std::span<const FormatArgument> arguments) {
  try {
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
