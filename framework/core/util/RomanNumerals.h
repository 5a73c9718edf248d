#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik::RomanNumerals {

// 14 -> "XIV"; 0 -> "".
std::string ToRoman(std::uint32_t n);

}  // namespace Halvik::RomanNumerals
