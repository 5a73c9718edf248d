#pragma once

#include <concepts>
#include <string_view>
#include <type_traits>

#include "engine/base/Format.h"

namespace Halvik {

// Whether a value has this name, or the same name as a value of another enumeration: modules bring panel types, battle
// states and the like of their own, which meet by name.
template <class TEnum, class TOther>
requires std::is_enum_v<TEnum> &&
    (std::is_enum_v<TOther> || std::convertible_to<TOther, std::string_view>)bool IsSame(TEnum value,
                                                                                         const TOther& other) {
  return TextOf(value) == TextOf(other);
}

}  // namespace Halvik
