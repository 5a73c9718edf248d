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

// Locale-independent conversion of loosely typed values (static data columns, text parameters, settings) to numbers,
// booleans, strings, enums and time points. Ranges are always checked. The string "12.5" is not an integer, but the
// number 12.5 rounds to 12 and 13.5 to 14. The string "1" is not a boolean, but the number 1 is true. Enums are parsed
// from a number or from case-insensitive, comma-separated names.
namespace Converter {

// The input value. An enum is stored as both its name and its number.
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
std::optional<T> TryConvert(const Value& data);  // nullopt if missing or not convertible
template <class T>
T ConvertToObject(const Value& data);  // T() on failure
template <class T>
// Throws ConversionError; nullopt for an empty string or enum.
std::optional<T> ConvertToObjectThrow(const Value& data);

// Parses digits only. Returns 0 for any other input and wraps around on overflow.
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
