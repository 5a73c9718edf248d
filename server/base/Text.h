#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "server/base/Json.h"

namespace Server {

std::string Truncate(std::string_view text, std::size_t letters);  // keeps at most that many code points
std::size_t CodePointCount(std::string_view text);
std::string Trim(std::string_view text);     // removes surrounding spaces and all control characters
std::string ToLower(std::string_view text);  // Latin, Greek and Cyrillic, for searching
std::vector<std::string> Split(std::string_view text, char separator);  // omits empty parts
std::optional<Int> ToNumber(std::string_view digits);

}  // namespace Server
