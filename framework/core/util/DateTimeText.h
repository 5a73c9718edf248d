#pragma once

#include <chrono>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Halvik {

// "2024-05-06T07:08:09Z", with as many decimals of the second as the moment has.
std::string DateTimeText(std::chrono::system_clock::time_point moment);

// Reads the same back. The time, its seconds and the zone ("Z", "+02:00") may be left out; without a zone it is UTC.
std::optional<std::chrono::system_clock::time_point> ParseDateTime(std::string_view text);

}  // namespace Halvik
