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

// The lines between "\r\n", "\r" and "\n", empty ones too; none for an empty text.
std::vector<std::string_view> SplitByNewLine(std::string_view text);

// The same lines without a list of them, but none for the nothing behind the last line's end.
void ForEachLine(std::string_view text, FunctionRef<void(std::string_view line)> action);

// The text with each sequence of bytes that is not UTF-8 replaced by "|".
std::string GetUTF8OnlyString(std::string_view text);

// `Format` for texts that come from outside: a broken one gives a text that tells what is wrong with it.
std::string SafeFormatList(std::string_view format, std::span<const FormatArgument> arguments);

template <class... TArgs>
std::string SafeFormat(std::string_view format, const TArgs&... arguments) {
  const FormatArgument list[] = {FormatArgument(arguments)..., FormatArgument()};
  return SafeFormatList(format, {list, sizeof...(arguments)});
}

}  // namespace Halvik
