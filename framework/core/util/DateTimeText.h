#pragma once

#include <chrono>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Formats as "2024-05-06T07:08:09Z", with fractional seconds if there are any.
std::string DateTimeText(std::chrono::system_clock::time_point moment);

// Parses that format. The time, seconds and zone ("Z", "+02:00") are optional; the default zone is UTC.
std::optional<std::chrono::system_clock::time_point> ParseDateTime(std::string_view text);

}  // namespace Halvik
