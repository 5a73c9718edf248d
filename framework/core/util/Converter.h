#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "framework/core/util/Scalar.h"

namespace Halvik {

struct ConversionError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// A type that a `Scalar` can be converted to, for callers who learn it at run time.
class ScalarType {
 public:
  enum class Kind : std::uint8_t { None, Any, Text, Boolean, Integer, Float, Double, Enumeration, DateTime };

  ScalarType() = default;

  template <class T>
  static ScalarType Of();

  Kind GetKind() const { return _kind; }
  const EnumNames* Enumeration() const { return _enumeration; }  // None unless the kind says so.
  std::int64_t Smallest() const { return _smallest; }            // Of integers and enumerations.
  std::uint64_t Largest() const { return _largest; }

 private:
  explicit ScalarType(Kind kind) : _kind(kind) {}

  template <class TInteger>
  ScalarType(Kind kind, TInteger smallest, TInteger largest, const EnumNames* enumeration)
      : _kind(kind), _smallest(smallest), _largest(largest), _enumeration(enumeration) {}

  Kind _kind = Kind::None;
  std::int64_t _smallest = 0;
  std::uint64_t _largest = 0;
  const EnumNames* _enumeration = nullptr;
};

// Turns loosely typed values into values of a type, the same way in every language. What surprises:
// "12.5" is no integer but 12.5 becomes 12 and 13.5 becomes 14; "1" is no boolean but 1 is true; every range is checked.
// Enumerations are read by name, whatever the letter case, several joined by commas, or by number.
namespace Converter {

template <class T>
std::optional<T> TryConvert(const Scalar& data);  // None when the value is missing or does not convert.
template <class T>
T ConvertToObject(const Scalar& data);  // T's default instead.
template <class T>
std::optional<T> ConvertToObjectThrow(const Scalar& data);  // ConversionError instead; none for a missing text or name.

// The same for a type known at run time. The result is missing instead of none.
Scalar ConvertToObject(const Scalar& data, const ScalarType& type);
Scalar ConvertToObjectThrow(const Scalar& data, const ScalarType& type);

// For columns of digits only: anything else gives 0, and a number too large for the type wraps around.
std::uint32_t UnsafeConvertUInt(std::string_view digits);
std::uint64_t UnsafeConvertULong(std::string_view digits);

}  // namespace Converter

template <class T>
ScalarType ScalarType::Of() {
  if constexpr (std::is_enum_v<T>) {
    using Limits = std::numeric_limits<std::underlying_type_t<T>>;
    return {Kind::Enumeration, Limits::min(), Limits::max(), &EnumNames::Of<T>()};
  } else if constexpr (std::is_same_v<T, bool>) {
    return ScalarType(Kind::Boolean);
  } else if constexpr (std::is_integral_v<T>) {
    return {Kind::Integer, std::numeric_limits<T>::min(), std::numeric_limits<T>::max(), nullptr};
  } else if constexpr (std::is_same_v<T, float>) {
    return ScalarType(Kind::Float);
  } else if constexpr (std::is_same_v<T, double>) {
    return ScalarType(Kind::Double);
  } else if constexpr (std::is_same_v<T, Scalar::DateTime>) {
    return ScalarType(Kind::DateTime);
  } else if constexpr (std::is_same_v<T, Scalar>) {
    return ScalarType(Kind::Any);
  } else {
    static_assert(std::is_same_v<T, std::string>, "a Scalar does not convert to this type");
    return ScalarType(Kind::Text);
  }
}

namespace Converter {

// What a conversion to T gave, taken out of its container.
template <class T>
std::optional<T> Unpacked(Scalar&& converted) {
  if (converted.IsMissing()) return std::nullopt;
  if constexpr (std::is_same_v<T, Scalar>) {
    return std::move(converted);
  } else if constexpr (std::is_enum_v<T>) {
    return static_cast<T>(std::get<EnumValue>(converted.Get()).Number());
  } else if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>) {
    return static_cast<T>(
        std::get<std::conditional_t<std::is_signed_v<T>, std::int64_t, std::uint64_t>>(converted.Get()));
  } else {
    return std::get<T>(std::move(converted.Get()));
  }
}

template <class T>
std::optional<T> TryConvert(const Scalar& data) {
  return Unpacked<T>(ConvertToObject(data, ScalarType::Of<T>()));
}

template <class T>
T ConvertToObject(const Scalar& data) {
  return TryConvert<T>(data).value_or(T());
}

template <class T>
std::optional<T> ConvertToObjectThrow(const Scalar& data) {
  return Unpacked<T>(ConvertToObjectThrow(data, ScalarType::Of<T>()));
}

}  // namespace Converter
}  // namespace Halvik
