#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

// Locale-independent formatting of numbers and identifiers.
namespace Halvik::StringUtils {

// "9 999", "12.35k", "1.24M", "3B", "1T": two decimals at most, rounded away from zero.
std::string FormatBigNumberWithSymbols(std::int64_t value);

// "1 234 567"; with `forceSign` also "+5" and "+0".
std::string FormatLongNumber(std::int64_t number, bool forceSign = false);

// "1023", "1.5kB", "1.5 MB".
std::string BytesToHumanReadable(std::int64_t value, int roundDigits = 1);

// PlayerName -> Player_Name, and player_name -> PlayerName. ASCII only.
std::string CamelCaseToUnderscore(std::string_view name);
std::string UnderscoreToCamelCase(std::string_view name);

}  // namespace Halvik::StringUtils
