/*
 * Converts a FormatArgument, whatever it holds, to one requested type and reports failure as
 * nullopt. Detail::Convert dispatches on the held type: text goes to FromText, which trims and
 * then parses strictly, and numbers go to FromNumber, which rounds and checks ranges. Enums take a
 * separate path through ConvertEnum, which accepts a number or a list of names. The two
 * UnsafeConvert functions bypass all of this and just accumulate digits.
 */
#include "framework/core/util/Converter.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/base/TypeName.h"
#include "framework/core/util/DateTimeText.h"

namespace Halvik::Converter {
namespace {

using Moment = std::chrono::system_clock::time_point;
using Wide = __int128;  // holds every integer of every type, so that one comparison checks a range

std::string_view Trimmed(std::string_view text) {
  constexpr std::string_view Blanks = " \t\n\v\f\r";
  const std::size_t start = text.find_first_not_of(Blanks);
  if (start == std::string_view::npos) return {};
  return text.substr(start, text.find_last_not_of(Blanks) - start + 1);
}

bool TakeSign(std::string_view& text) {
  const bool isNegative = text.starts_with('-');
  if (isNegative || text.starts_with('+')) text.remove_prefix(1);
  return isNegative;
}

// from_chars stops at the first character it cannot use, so the end is compared too: "12.5" as an
// integer stops at the point and is refused. It accepts neither leading blanks nor a plus, so
// callers trim and take the sign first.
template <class T>
std::optional<T> ParseAll(std::string_view text) {
  T value{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return value;
}

// The size is read as unsigned 64-bit and gets its sign in Wide, so both -9223372036854775808 and
// 18446744073709551615 reach the caller's range check intact.
std::optional<Wide> ParseInteger(std::string_view text) {
  text = Trimmed(text);
  const bool isNegative = TakeSign(text);
  const auto size = ParseAll<std::uint64_t>(text);
  if (!size) return std::nullopt;
  return isNegative ? -Wide(*size) : Wide(*size);
}

// "1,234.5" -> "1234.5"; the decimals have no separators.
std::string WithoutSeparators(std::string_view text) {
  std::string result(text);
  // Only the leading run of digits and commas is cleaned. In "1.5,0" the comma stays and makes
  // ParseAll refuse the text. Group sizes are not checked: "1,2" becomes "12".
  const auto wholeEnd = result.begin() + std::min(text.find_first_not_of("0123456789,"), text.size());
  result.erase(std::remove(result.begin(), wholeEnd, ','), wholeEnd);
  return result;
}

template <class T>
std::optional<T> ParseFraction(std::string_view text) {
  text = Trimmed(text);
  const T sign = TakeSign(text) ? -1 : 1;
  // from_chars reads a minus by itself, so "--5" would otherwise pass as 5, and a leading comma
  // would be silently removed.
  if (text.starts_with('-') || text.starts_with(',')) return std::nullopt;
  const auto size = ParseAll<T>(WithoutSeparators(text));
  if (!size) return std::nullopt;
  return sign * *size;
}

// Setting bit 0x20 lowers ASCII letters: 'T' (0x54) becomes 't' (0x74). Only the first text is
// changed, so the second must already be lower case.
bool EqualsIgnoringCase(std::string_view text, std::string_view lowerCase) {
  return std::equal(text.begin(), text.end(), lowerCase.begin(), lowerCase.end(),
                    [](char a, char b) { return (a | 0x20) == b; });
}

std::optional<bool> ParseFlag(std::string_view text) {
  text = Trimmed(text);
  if (EqualsIgnoringCase(text, "true")) return true;
  if (EqualsIgnoringCase(text, "false")) return false;
  return std::nullopt;
}

template <class T>
std::optional<T> FromText(std::string_view text) {
  if constexpr (std::is_same_v<T, bool>) {
    return ParseFlag(text);
  } else if constexpr (std::is_integral_v<T>) {
    const auto number = ParseInteger(text);
    if (!number || *number < std::numeric_limits<T>::min() || *number > std::numeric_limits<T>::max()) return {};
    return static_cast<T>(*number);
  } else if constexpr (std::is_floating_point_v<T>) {
    return ParseFraction<T>(text);
  } else {
    return ParseDateTime(Trimmed(text));
  }
}

template <class T>
std::optional<T> FromNumber(auto number) {
  if constexpr (std::is_same_v<T, bool>) {
    return number != 0;
  } else if constexpr (std::is_floating_point_v<T>) {
    return static_cast<T>(number);
  } else if constexpr (!std::is_integral_v<T>) {
    return std::nullopt;
  } else if constexpr (std::is_floating_point_v<decltype(number)>) {
    const double whole = std::nearbyint(static_cast<double>(number));  // rounds half to even
    // Written as a negation so that NaN is refused as well. The bound keeps the cast to Wide
    // defined; 2^64 itself passes here and fails the range check below.
    if (!(std::abs(whole) <= 0x1p64)) return std::nullopt;
    const Wide wide = static_cast<Wide>(whole);
    if (wide < std::numeric_limits<T>::min() || wide > std::numeric_limits<T>::max()) return std::nullopt;
    return static_cast<T>(wide);
  } else {
    const Wide wide = number;
    if (wide < std::numeric_limits<T>::min() || wide > std::numeric_limits<T>::max()) return std::nullopt;
    return static_cast<T>(wide);
  }
}

// Unsigned arithmetic wraps: in 32 bits, "4294967296" gives 0. A stray character discards the
// digits already read.
template <class T>
T WrappingDigits(std::string_view digits) {
  T value = 0;
  for (char c : digits) {
    if (c < '0' || c > '9') return 0;
    value = value * 10 + static_cast<T>(c - '0');
  }
  return value;
}

}  // namespace

template <class T>
std::optional<T> Detail::Convert(const FormatArgument& data) {
  return std::visit(
      [](auto value) -> std::optional<T> {
        using From = decltype(value);
        // A missing value must be caught before the string case, or it would be turned into text
        // instead of nullopt.
        if constexpr (std::is_same_v<From, std::monostate>) {
          return std::nullopt;
        } else if constexpr (std::is_same_v<T, std::string>) {
          return TextOf(value);
        } else if constexpr (std::is_same_v<From, std::string_view>) {
          return FromText<T>(value);
        } else {
          return FromNumber<T>(value);
        }
      },
      data.Value);
}

// The template body is visible only in this file, so a target type without a line here fails to
// link.
template std::optional<bool> Detail::Convert(const FormatArgument&);
template std::optional<std::int8_t> Detail::Convert(const FormatArgument&);
template std::optional<std::int16_t> Detail::Convert(const FormatArgument&);
template std::optional<std::int32_t> Detail::Convert(const FormatArgument&);
template std::optional<std::int64_t> Detail::Convert(const FormatArgument&);
template std::optional<std::uint8_t> Detail::Convert(const FormatArgument&);
template std::optional<std::uint16_t> Detail::Convert(const FormatArgument&);
template std::optional<std::uint32_t> Detail::Convert(const FormatArgument&);
template std::optional<std::uint64_t> Detail::Convert(const FormatArgument&);
template std::optional<float> Detail::Convert(const FormatArgument&);
template std::optional<double> Detail::Convert(const FormatArgument&);
template std::optional<std::string> Detail::Convert(const FormatArgument&);
template std::optional<Moment> Detail::Convert(const FormatArgument&);

std::optional<std::int64_t> Detail::ConvertEnum(const FormatArgument& data, const EnumTable& names) {
  const std::string text = TextOf(data);
  // A number wins over names and need not belong to a named value; TryConvert checks it against
  // the enum's underlying type.
  if (auto number = FromText<std::int64_t>(text)) return number;
  std::int64_t sum = 0;
  for (std::string_view rest = text;;) {
    const std::size_t comma = rest.find(',');
    const auto number = names.Parse(Trimmed(rest.substr(0, comma)));
    if (!number) return std::nullopt;
    // Names combine as flags: the numbers 1 and 4 give 5. One unknown name refuses the whole list.
    sum |= *number;
    if (comma == std::string_view::npos) return sum;
    rest.remove_prefix(comma + 1);
  }
}

void Detail::ThrowUnconvertible(const FormatArgument& data, const std::type_info& type) {
  throw ConversionError('"' + TextOf(data) + "\" does not convert to " + std::string(ShortTypeName(type)));
}

std::uint32_t UnsafeConvertUInt(std::string_view digits) {
  return WrappingDigits<std::uint32_t>(digits);
}
std::uint64_t UnsafeConvertULong(std::string_view digits) {
  return WrappingDigits<std::uint64_t>(digits);
}

}  // namespace Halvik::Converter
