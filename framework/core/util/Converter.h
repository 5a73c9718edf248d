#pragma once

#include <chrono>
#include <cstdint>
#include <limits>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/base/Format.h"

namespace Halvik {

struct ConversionError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Turns a loosely typed value (a column of static data, a parameter of a text, a stored setting) into numbers, flags,
// texts, enumerations, and moments of the system clock, the same way in every language. What surprises:
// "12.5" is no integer but 12.5 becomes 12 and 13.5 becomes 14; "1" is no flag but 1 is true; every range is checked.
// Enumerations are read by name, whatever the letter case, several joined by commas, or by number.
namespace Converter {

// An enumeration's value is both its name and its number.
struct Value {
  Value() = default;
  template <class T>
  Value(const T& value) : Shown(value), Number(value) {
    if constexpr (std::is_enum_v<T>) Number = static_cast<std::underlying_type_t<T>>(value);
  }

  FormatArgument Shown;
  FormatArgument Number;
};

template <class T>
std::optional<T> TryConvert(const Value& data);  // none when the value is missing or does not convert
template <class T>
T ConvertToObject(const Value& data);  // T's default instead
template <class T>
std::optional<T> ConvertToObjectThrow(const Value& data);  // ConversionError instead; none: no text, no name

// For columns of digits only: anything else gives 0, and a number too large for the type wraps around.
std::uint32_t UnsafeConvertUInt(std::string_view digits);
std::uint64_t UnsafeConvertULong(std::string_view digits);

namespace Detail {

// Defined for every type that is not an enumeration.
template <class T>
std::optional<T> Convert(const FormatArgument& data);
std::optional<std::int64_t> ConvertEnum(const FormatArgument& data, const EnumTable& names);
[[noreturn]] void ThrowUnconvertible(const FormatArgument& data, const std::type_info& type);

}  // namespace Detail

template <class T>
std::optional<T> TryConvert(const Value& data) {
  if constexpr (std::is_enum_v<T>) {
    using Limits = std::numeric_limits<std::underlying_type_t<T>>;
    const auto number = Detail::ConvertEnum(data.Shown, EnumTable::Of<T>());
    if (!number || std::cmp_less(*number, Limits::min()) || std::cmp_greater(*number, Limits::max())) return {};
    return static_cast<T>(*number);
  } else {
    return Detail::Convert<T>(std::is_arithmetic_v<T> ? data.Number : data.Shown);
  }
}

template <class T>
T ConvertToObject(const Value& data) {
  return TryConvert<T>(data).value_or(T());
}

template <class T>
std::optional<T> ConvertToObjectThrow(const Value& data) {
  std::optional<T> result = TryConvert<T>(data);
  const bool mayBeMissing = std::is_enum_v<T> || std::is_same_v<T, std::string>;
  if (!result && !(mayBeMissing && TextOf(data.Shown).empty())) Detail::ThrowUnconvertible(data.Shown, typeid(T));
  return result;
}

}  // namespace Converter
}  // namespace Halvik
