#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "server/base/Json.h"

namespace Server {

std::string Truncate(std::string_view text, std::size_t letters);  // never cuts a letter in two
std::size_t CodePointCount(std::string_view text);
std::string Trim(std::string_view text);     // no white space at the ends, no control characters anywhere
std::string ToLower(std::string_view text);  // Latin, Greek and Cyrillic, for searching
std::vector<std::string> Split(std::string_view text, char separator);  // empty parts are left out
std::optional<Int> ToNumber(std::string_view digits);

}  // namespace Server
