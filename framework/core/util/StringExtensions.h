#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Format.h"
#include "engine/base/FunctionRef.h"

namespace Halvik {

// PlayerName -> player_name.
std::string ToUnderscore(std::string_view camelCase);

// Splits on "\r\n", "\r" and "\n", keeping empty lines. An empty string has no lines.
std::vector<std::string_view> SplitByNewLine(std::string_view text);

// Like SplitByNewLine, but does not allocate and omits the empty line after a trailing newline.
void ForEachLine(std::string_view text, FunctionRef<void(std::string_view line)> action);

// Replaces each invalid UTF-8 sequence with "|".
std::string GetUTF8OnlyString(std::string_view text);

// `Format` for untrusted format strings: returns a description of the error instead of throwing.
std::string SafeFormatList(std::string_view format, std::span<const FormatArgument> arguments);

template <class... TArgs>
std::string SafeFormat(std::string_view format, const TArgs&... arguments) {
  const FormatArgument list[] = {FormatArgument(arguments)..., FormatArgument()};
  return SafeFormatList(format, {list, sizeof...(arguments)});
}

}  // namespace Halvik
