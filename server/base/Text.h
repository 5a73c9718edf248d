#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "server/base/Json.h"

namespace Server {

bool IsValidUtf8(std::string_view text);
std::string Truncate(std::string_view text, std::size_t codePoints);
std::size_t CodePointCount(std::string_view text);
// Removes surrounding spaces and all control characters, and turns line breaks into spaces. Returns an empty string if
// no character is visible.
std::string Trim(std::string_view text);
std::string CleanName(std::string_view text);  // the same, with single spaces between the words
std::string FoldCase(std::string_view text);   // for case-insensitive comparison
std::vector<std::string> Split(std::string_view text, char separator);  // omits empty parts
std::optional<Int> ToNumber(std::string_view digits);

}  // namespace Server
