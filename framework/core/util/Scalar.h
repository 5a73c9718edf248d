#pragma once

#include <chrono>
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>

#include "framework/core/util/EnumValue.h"

namespace Halvik {

// One loosely typed value: a JSON scalar, a word typed into the console, an attribute of a template, a text parameter.
// `Converter` turns it into what is asked for.
class Scalar {
 public:
  using DateTime = std::chrono::system_clock::time_point;
  using Content = std::variant<std::monostate, bool, std::int64_t, std::uint64_t, float, double, std::string, EnumValue,
                               DateTime>;

  Scalar() = default;  // Missing, as a JSON null.

  template <class T>
    requires(std::is_arithmetic_v<T> || std::is_enum_v<T>)
  Scalar(T value) : _content(Widened(value)) {}

  Scalar(std::string text) : _content(std::move(text)) {}
  Scalar(std::string_view text) : _content(std::string(text)) {}
  Scalar(const char* text) : _content(std::string(text)) {}
  Scalar(EnumValue value) : _content(value) {}
  Scalar(DateTime moment) : _content(moment) {}

  bool IsMissing() const { return _content.index() == 0; }
  const Content& Get() const { return _content; }
  Content& Get() { return _content; }

  // "True", "12", "0.5", "Red", "2024-05-06T07:08:09Z"; empty when missing.
  std::string Text() const;

 private:
  template <class T>
  static auto Widened(T value) {
    if constexpr (std::is_enum_v<T>) {
      return EnumValue(value);
    } else if constexpr (std::is_same_v<T, bool> || std::is_floating_point_v<T>) {
      return value;
    } else {
      return static_cast<std::conditional_t<std::is_signed_v<T>, std::int64_t, std::uint64_t>>(value);
    }
  }

  Content _content;
};

}  // namespace Halvik
