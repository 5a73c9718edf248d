#include "framework/core/util/Converter.h"

#include <strings.h>

#include <algorithm>
#include <charconv>
#include <cmath>

#include "framework/core/util/DateTimeText.h"

namespace Halvik::Converter {
namespace {

using Kind = ScalarType::Kind;
using Wide = __int128;  // Holds every integer of every kind, so that one comparison checks a range.

std::string_view Trimmed(std::string_view text) {
  constexpr std::string_view Blanks = " \t\n\v\f\r";
  const std::size_t start = text.find_first_not_of(Blanks);
  if (start == std::string_view::npos) return {};
  return text.substr(start, text.find_last_not_of(Blanks) - start + 1);
}

bool StartsWithDigit(std::string_view text) { return !text.empty() && text[0] >= '0' && text[0] <= '9'; }

bool TakeSign(std::string_view& text) {
  const bool isNegative = text.starts_with('-');
  if (isNegative || text.starts_with('+')) text.remove_prefix(1);
  return isNegative;
}

template <class T>
std::optional<T> ParsedWhole(std::string_view text) {
  T value{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return value;
}

std::optional<Wide> ParseInteger(std::string_view text) {
  text = Trimmed(text);
  const bool isNegative = TakeSign(text);
  const auto magnitude = ParsedWhole<std::uint64_t>(text);
  if (!magnitude) return std::nullopt;
  return isNegative ? -Wide(*magnitude) : Wide(*magnitude);
}

// "1,234.5" -> "1234.5"; the decimals have no separators.
std::string WithoutSeparators(std::string_view text) {
  const std::size_t wholeDigits = std::min(text.find_first_not_of("0123456789,"), text.size());
  std::string result(text);
  result.erase(std::remove(result.begin(), result.begin() + wholeDigits, ','), result.begin() + wholeDigits);
  return result;
}

template <class T>
std::optional<T> ParseFloat(std::string_view text) {
  text = Trimmed(text);
  if (text == "NaN") return std::numeric_limits<T>::quiet_NaN();
  const T sign = TakeSign(text) ? -1 : 1;
  if (text == "Infinity") return sign * std::numeric_limits<T>::infinity();
  if (!StartsWithDigit(text) && !text.starts_with('.')) return std::nullopt;
  const auto magnitude = ParsedWhole<T>(WithoutSeparators(text));
  if (!magnitude) return std::nullopt;
  return sign * *magnitude;
}

std::optional<bool> ParseBoolean(std::string_view text) {
  const std::string word(Trimmed(text));
  if (strcasecmp(word.c_str(), "true") == 0) return true;
  if (strcasecmp(word.c_str(), "false") == 0) return false;
  return std::nullopt;
}

// A number, or the names of members joined by commas.
std::optional<Wide> ParseEnumeration(std::string_view text, const EnumNames& names) {
  text = Trimmed(text);
  if (StartsWithDigit(text) || text.starts_with('-') || text.starts_with('+')) return ParseInteger(text);
  std::int64_t sum = 0;
  while (true) {
    const std::size_t comma = text.find(',');
    const auto number = names.NumberOf(Trimmed(text.substr(0, comma)));
    if (!number) return std::nullopt;
    sum |= *number;
    if (comma == std::string_view::npos) return sum;
    text.remove_prefix(comma + 1);
  }
}

std::optional<Scalar::DateTime> ToDateTime(const Scalar& data) {
  if (auto moment = std::get_if<Scalar::DateTime>(&data.Get())) return *moment;
  auto text = std::get_if<std::string>(&data.Get());
  return text ? ParseDateTime(Trimmed(*text)) : std::nullopt;
}

// Texts are parsed, numbers converted; booleans count as 0 and 1, enumerations as their numbers.
template <class TResult, class TConvert>
std::optional<TResult> FromTextOrNumber(const Scalar& data, std::optional<TResult> (*parse)(std::string_view),
                                        TConvert convert) {
  return std::visit(
      [&](const auto& value) -> std::optional<TResult> {
        using T = std::decay_t<decltype(value)>;
        if constexpr (std::is_same_v<T, std::string>) {
          return parse(value);
        } else if constexpr (std::is_same_v<T, EnumValue>) {
          return convert(value.Number());
        } else if constexpr (std::is_arithmetic_v<T>) {
          return convert(value);
        } else {
          return std::nullopt;
        }
      },
      data.Get());
}

std::optional<Wide> ToWide(double value) {
  const double rounded = std::nearbyint(value);  // A half goes to the even neighbour.
  constexpr double BeyondEveryInteger = 18446744073709551616.0;
  if (!(std::abs(rounded) < BeyondEveryInteger)) return std::nullopt;
  return static_cast<Wide>(rounded);
}
std::optional<Wide> ToWide(float value) { return ToWide(double{value}); }
std::optional<Wide> ToWide(std::integral auto value) { return value; }

template <class T>
std::optional<T> ToFloat(const Scalar& data) {
  return FromTextOrNumber<T>(data, ParseFloat<T>, [](auto value) { return static_cast<T>(value); });
}

template <class T>
Scalar OrMissing(const std::optional<T>& value) {
  return value ? Scalar(*value) : Scalar();
}

std::string Wanted(const ScalarType& type) {
  switch (type.GetKind()) {
    case Kind::Boolean:
      return "True or False";
    case Kind::Integer:
      return "an integer from " + std::to_string(type.Smallest()) + " to " + std::to_string(type.Largest());
    case Kind::Float:
    case Kind::Double:
      return "a number";
    case Kind::DateTime:
      return "a date and time";
    case Kind::Enumeration: {
      std::string names;
      for (const auto& member : type.Enumeration()->Members()) names.append(names.empty() ? "" : ", ").append(member.Name);
      return "one of " + names;
    }
    default:
      return "a value";
  }
}

}  // namespace

Scalar ConvertToObject(const Scalar& data, const ScalarType& type) {
  if (data.IsMissing()) return {};
  const auto isInRange = [&](Wide number) { return number >= type.Smallest() && number <= type.Largest(); };
  switch (type.GetKind()) {
    case Kind::None:
      return {};
    case Kind::Any:
      return data;
    case Kind::Text:
      return data.Text();
    case Kind::Boolean:
      return OrMissing(FromTextOrNumber<bool>(data, ParseBoolean, [](auto value) { return value != 0; }));
    case Kind::Float:
      return OrMissing(ToFloat<float>(data));
    case Kind::Double:
      return OrMissing(ToFloat<double>(data));
    case Kind::DateTime:
      return OrMissing(ToDateTime(data));
    case Kind::Integer: {
      const auto number = FromTextOrNumber<Wide>(data, ParseInteger, [](auto value) { return ToWide(value); });
      if (!number || !isInRange(*number)) return {};
      return type.Smallest() < 0 ? Scalar(static_cast<std::int64_t>(*number)) : Scalar(static_cast<std::uint64_t>(*number));
    }
    case Kind::Enumeration: {
      const auto number = ParseEnumeration(data.Text(), *type.Enumeration());
      if (!number || !isInRange(*number)) return {};
      return EnumValue(*type.Enumeration(), static_cast<std::int64_t>(*number));
    }
  }
  return {};
}

Scalar ConvertToObjectThrow(const Scalar& data, const ScalarType& type) {
  Scalar result = ConvertToObject(data, type);
  const bool mayBeMissing = type.GetKind() == Kind::None || (data.IsMissing() && type.GetKind() == Kind::Text) ||
                            (data.Text().empty() && type.GetKind() == Kind::Enumeration);
  if (result.IsMissing() && !mayBeMissing) throw ConversionError('"' + data.Text() + "\" is not " + Wanted(type));
  return result;
}

template <class T>
static T WrappingDigits(std::string_view digits) {
  T value = 0;
  for (char c : digits) {
    if (c < '0' || c > '9') return 0;
    value = value * 10 + static_cast<T>(c - '0');
  }
  return value;
}

std::uint32_t UnsafeConvertUInt(std::string_view digits) { return WrappingDigits<std::uint32_t>(digits); }
std::uint64_t UnsafeConvertULong(std::string_view digits) { return WrappingDigits<std::uint64_t>(digits); }

}  // namespace Halvik::Converter
