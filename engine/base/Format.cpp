/*
 * Expands a format string in one pass from left to right. FormatList copies literal text and
 * splits each placeholder into index, width and format. A format goes first to the custom callback
 * and, if that declines, to Apply, which builds the text from the digit helpers, and Append then
 * pads it. Numbers go through std::to_chars, so the locale has no influence. Malformed input
 * throws FormatError, and the output built so far is discarded.
 */
#include "engine/base/Format.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <concepts>

#include "engine/base/Utf8.h"

namespace Engine {
namespace {

template <class T>
std::string Digits(T value) {
  // Ample for a 64-bit integer, which takes at most 20 characters.
  char text[64];
  auto [end, error] = std::to_chars(text, text + sizeof(text), value);
  return {text, end};
}

// Returns the shortest round-trip representation. Players see it, so a million is "1000000", not "1e+06".
template <std::floating_point T>
std::string Digits(T value) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
  if (value == 0) return "0";  // including -0
  T size = std::abs(value);
  // Sizes from 1e-5 up to but not including 1e15 are written out, so 1234567 stays "1234567" while
  // 1e15 becomes "1E+15".
  bool isPlain = size >= T(1e-5) && size < T(1e15);
  char text[64];
  auto [end, error] = std::to_chars(text, text + sizeof(text), value,
                                    isPlain ? std::chars_format::fixed : std::chars_format::scientific);
  std::replace(text, end, 'e', 'E');
  return {text, end};
}

std::string Fixed(double value, int decimals) {
  if (!std::isfinite(value)) return Digits(value);
  // The largest double has 309 digits before the point. With a sign, the point and the 30 decimals
  // that Apply allows, that makes 341 characters. Raising that limit means checking this size.
  char text[400];
  auto [end, error] = std::to_chars(text, text + sizeof(text), value, std::chars_format::fixed, decimals);
  return {text, end};
}

std::string WithThousands(std::string number) {
  std::size_t first = number.starts_with('-') ? 1 : 0;
  auto end = static_cast<std::size_t>(std::find(number.begin(), number.end(), '.') - number.begin());
  // Works backwards from the decimal point, so insertions do not shift the positions still to
  // come. For "-1234567.50" `at` goes from 8 to 5 to 2, giving "-1,234,567.50". Starting the count
  // after the sign avoids "-,123".
  for (std::size_t at = end; at > first + 3;) number.insert(at -= 3, 1, ',');
  return number;
}

// The non-template overloads win on an exact match, which leaves the number types to the template.
// An argument without a value gives empty text.
struct ToText {
  std::string operator()(std::monostate) const { return {}; }
  std::string operator()(bool value) const { return value ? "True" : "False"; }
  std::string operator()(std::string_view value) const { return std::string(value); }
  template <class T>
  std::string operator()(T value) const {
    return Digits(value);
  }
};

template <class T>
T NumberOf(const FormatArgument& argument) {
  return std::visit(
      [](auto value) -> T {
        // The test is made at compile time because the cast would not compile for a string_view. A
        // bool counts as arithmetic and gives 0 or 1.
        if constexpr (std::is_arithmetic_v<decltype(value)>) {
          return static_cast<T>(value);
        } else {
          throw FormatError("numeric format applied to a non-numeric argument");
        }
      },
      argument.Value);
}

bool IsFraction(const FormatArgument& argument) {
  return std::holds_alternative<float>(argument.Value) || std::holds_alternative<double>(argument.Value);
}

std::string Apply(const FormatArgument& argument, std::string_view format) {
  if (format.empty()) return TextOf(argument);
  // Stays -1 if no digits follow the letter, which means no padding for D and X and two decimals
  // for F and N.
  int count = -1;
  auto [end, error] = std::from_chars(format.data() + 1, format.data() + format.size(), count);
  if (end != format.data() + format.size() || count > 30) throw FormatError("unknown format " + std::string(format));
  switch (format[0]) {
    case 'D': {
      // Fractions are cut towards zero, so 7.9 with "D3" gives "007". Zeros go in after the sign,
      // so -5 gives "-005".
      std::string digits = IsFraction(argument) ? Digits(NumberOf<std::int64_t>(argument)) : TextOf(argument);
      std::size_t first = digits.starts_with('-') ? 1 : 0;
      while (static_cast<int>(digits.size() - first) < count) digits.insert(first, 1, '0');
      return digits;
    }
    case 'F':
    case 'N': {
      int decimals = count < 0 ? 2 : count;
      // Integers bypass double so that values above 2^53 keep all digits.
      std::string number = IsFraction(argument) ? Fixed(NumberOf<double>(argument), decimals) : TextOf(argument);
      if (!IsFraction(argument) && decimals > 0) number += '.' + std::string(static_cast<std::size_t>(decimals), '0');
      return format[0] == 'N' ? WithThousands(std::move(number)) : number;
    }
    case 'X': {
      char text[20];
      // A negative integer is converted modulo 2^64, so -1 gives sixteen F digits.
      auto hex = std::to_chars(text, text + sizeof(text), NumberOf<std::uint64_t>(argument), 16);
      std::string digits(text, hex.ptr);
      for (char& c : digits) c = static_cast<char>(std::toupper(static_cast<unsigned char>(c)));
      while (static_cast<int>(digits.size()) < count) digits.insert(0, 1, '0');
      return digits;
    }
    default:
      throw FormatError("unknown format " + std::string(format));
  }
}

// The width counts characters, not bytes.
void Append(std::string& out, const std::string& text, int width) {
  // A positive width aligns right and a negative one left: "abc" becomes "  abc" at 5 and "abc  "
  // at -5. Longer text is not cut.
  const auto length = static_cast<int>(Utf8::Length(text));
  std::string blanks(static_cast<std::size_t>(std::max(0, std::abs(width) - length)), ' ');
  out += width > 0 ? blanks + text : text + blanks;
}

// Finds the closing brace of the placeholder whose content starts at `at`. Custom formats may contain nested braces.
std::size_t EndOf(std::string_view text, std::size_t at) {
  // Starts at 1 for the brace already passed. In "0:a{b}c}" the count goes 2, 1, 0, so the last
  // brace is the one returned. Doubled braces are counted here like others, not treated as
  // escapes.
  int open = 1;
  for (; at < text.size(); ++at) {
    if (text[at] == '{') ++open;
    if (text[at] == '}' && --open == 0) return at;
  }
  throw FormatError("unterminated placeholder");
}

}  // namespace

std::string TextOf(const FormatArgument& argument) {
  return std::visit(ToText(), argument.Value);
}

std::string FormatList(std::string_view text, std::span<const FormatArgument> arguments) {
  // Declining each format leaves all of them to Apply.
  return FormatList(text, arguments, [](const FormatArgument&, std::string_view, std::string&) { return false; });
}

std::string FormatList(std::string_view text, std::span<const FormatArgument> arguments, CustomFormat custom) {
  std::string out;
  out.reserve(text.size() + 16 * arguments.size());
  for (std::size_t at = 0; at < text.size(); ++at) {
    char c = text[at];
    if (c != '{' && c != '}') {
      out += c;
      continue;
    }
    // Doubled braces are tested before placeholders, so "{{0}}" yields the literal "{0}".
    if (at + 1 < text.size() && text[at + 1] == c) {
      out += c;
      ++at;
      continue;
    }
    if (c == '}') throw FormatError("unmatched closing brace");

    std::size_t end = EndOf(text, at + 1);
    std::string_view placeholder = text.substr(at + 1, end - at - 1);
    std::string_view format;
    // Only the first colon separates, so "0:plural:x" splits into "0" and "plural:x".
    if (std::size_t colon = placeholder.find(':'); colon != std::string_view::npos) {
      format = placeholder.substr(colon + 1);
      placeholder = placeholder.substr(0, colon);
    }
    std::size_t index = 0;
    int width = 0;
    const char* last = placeholder.data() + placeholder.size();
    // An unsigned from_chars accepts neither a sign nor leading blanks, so "{-1}" and "{ 0}" are
    // rejected.
    auto parsed = std::from_chars(placeholder.data(), last, index);
    bool isRight = parsed.ec == std::errc();
    // Whatever follows the index must be a comma, optional blanks and a width that reaches the
    // end. "1,-8" gives index 1 and width -8. The limit on the width bounds the padding that a
    // format string can demand.
    if (isRight && parsed.ptr != last) {
      isRight = *parsed.ptr == ',';
      const char* start = parsed.ptr + 1;
      while (isRight && start != last && *start == ' ') ++start;
      if (isRight) parsed = std::from_chars(start, last, width);
      isRight = isRight && parsed.ec == std::errc() && parsed.ptr == last && std::abs(width) < 1000;
    }
    if (!isRight) throw FormatError("unknown placeholder {" + std::string(placeholder) + "}");
    if (index >= arguments.size()) throw FormatError("no argument for {" + std::to_string(index) + "}");

    std::string shown;
    // The callback never sees an empty format. If it returns false, anything it wrote to `shown`
    // is overwritten.
    if (format.empty() || !custom(arguments[index], format, shown)) shown = Apply(arguments[index], format);
    Append(out, shown, width);
    // `end` is the closing brace, and the loop's increment steps past it.
    at = end;
  }
  return out;
}

}  // namespace Engine
