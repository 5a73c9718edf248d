#pragma once

#include <concepts>
#include <string_view>
#include <type_traits>

#include "engine/base/Format.h"

namespace Halvik {

// Compares an enum value by name with a string or a value of another enum. Modules define their own enums, such as
// panel types, and match them by name.
template <class TEnum, class TOther>
  requires std::is_enum_v<TEnum> && (std::is_enum_v<TOther> || std::convertible_to<TOther, std::string_view>)
bool IsSame(TEnum value, const TOther& other) {
  return TextOf(value) == TextOf(other);
}

}  // namespace Halvik
