#pragma once

#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

// Names and numbers by the rules of the device's language.
namespace Halvik::Culture {

// Returns a negative number, 0 or a positive number. Case matters only between otherwise equal texts.
int Compare(std::string_view one, std::string_view other);
bool StartsWithIgnoringCase(std::string_view text, std::string_view prefix);
std::string ToUpper(std::string_view text);
// The first character in upper case, with its accents. Empty for an empty text.
std::string Initial(std::string_view text);
std::string DecimalSeparator();

}  // namespace Halvik::Culture
