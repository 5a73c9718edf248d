#pragma once

#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

#include "engine/base/Enum.h"
#include "engine/base/FunctionRef.h"

namespace Engine {

// A wrapper that is shown as the value inside it, such as a Primitive of the data model.
template <class T>
concept WrapsValue = requires(const T& wrapper) { requires std::is_lvalue_reference_v<decltype(wrapper.Value())>; };

// A format argument. Strings are not copied and must outlive the call.
struct FormatArgument {
  std::variant<std::monostate, bool, std::int64_t, std::uint64_t, float, double, std::string_view> Value;

  FormatArgument() = default;
  template <class T>
  FormatArgument(const T& value) {
    if constexpr (std::is_same_v<T, bool> || std::is_floating_point_v<T>) {
      Value = value;
    } else if constexpr (std::is_integral_v<T> && std::is_signed_v<T>) {
      Value = static_cast<std::int64_t>(value);
    } else if constexpr (std::is_integral_v<T>) {
      Value = static_cast<std::uint64_t>(value);
    } else if constexpr (std::is_enum_v<T>) {
      std::string_view name = NameOf(value);
      if (name.empty()) {
        Value = static_cast<std::int64_t>(value);
      } else {
        Value = name;
      }
    } else if constexpr (WrapsValue<T>) {
      Value = FormatArgument(value.Value()).Value;
    } else {
      Value = std::string_view(value);
    }
  }
};

class FormatError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// Formats a placeholder; for "{0:plural:...}" it receives "plural:...". Returns false to fall back to the built-in
// formats.
using CustomFormat = FunctionRef<bool(const FormatArgument&, std::string_view format, std::string& out)>;

// Locale-independent composite formatting: "{0}", "{1,8}" and "{1,-8}" (width), "{0:D2}" (digits), "{0:F1}" (decimals),
// "{0:N2}" (decimals with thousands separators), "{0:X}". "{{" and "}}" are literal braces. Throws FormatError on a
// missing argument or a malformed placeholder.
std::string FormatList(std::string_view text, std::span<const FormatArgument> arguments);
std::string FormatList(std::string_view text, std::span<const FormatArgument> arguments, CustomFormat custom);

template <class... TArgs>
std::string Format(std::string_view text, const TArgs&... arguments) {
  const FormatArgument list[] = {FormatArgument(arguments)..., FormatArgument()};
  return FormatList(text, {list, sizeof...(arguments)});
}

// Formats the argument as "{0}" would.
std::string TextOf(const FormatArgument& argument);

}  // namespace Engine
