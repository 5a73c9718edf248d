/*
 * Converts, interpolates and prints fixed-point numbers held as a 128-bit count of 10^-10 units.
 * Doubles are rounded once on entry; interpolation and fixed-place printing then use integers, so
 * no binary noise reaches the text. ToText and the "F" formats both build on ToFixed.
 */
#include "parts/view/animated/Decimal.h"

#include <algorithm>
#include <cmath>

#include "framework/core/util/Converter.h"
#include "framework/core/util/StringExtensions.h"

namespace Parts {
namespace {

using Wide = __int128;

// Rounds halves away from zero for a positive divisor: 15 / 10 gives 2 and -15 / 10 gives -2.
Wide DivideRounded(Wide value, Wide divisor) {
  return (value + (value < 0 ? -divisor : divisor) / 2) / divisor;
}

}  // namespace

Decimal::Decimal(double value) {
  constexpr double Largest = 1e20;
  constexpr int Digits = 15;
  // Zero has no logarithm and NaN no digits, so both stay at 0.
  if (std::isnan(value) || value == 0) return;
  value = std::clamp(value, -Largest, Largest);
  const int leading = static_cast<int>(std::floor(std::log10(std::abs(value)))) + 1;
  // 1234567.1 has 7 leading digits, so 8 decimals are kept and the remaining two places are filled
  // with zeros.
  const int kept = std::clamp(Digits - leading, 0, Places);
  const auto power = [](int exponent) { return static_cast<std::int64_t>(std::llround(std::pow(10.0, exponent))); };
  _units = static_cast<Wide>(std::round(value * static_cast<double>(power(kept)))) * power(Places - kept);
}

Decimal Decimal::Towards(Decimal target, float share) const {
  constexpr int ShareScale = 10'000'000;
  // The share becomes an integer of ten-millionths. A share of 0.25 from 0 to 10 gives 2.5, and a
  // share of 1 gives the target exactly.
  const auto parts = static_cast<Wide>(std::llround(static_cast<double>(share) * ShareScale));
  return FromUnits(_units + DivideRounded((target._units - _units) * parts, ShareScale));
}

std::string Decimal::ToText() const {
  std::string text = ToFixed(Places);
  // The text contains a point, so trimming stops there at the latest: "100.0000000000" becomes
  // "100." and then "100".
  text.erase(text.find_last_not_of('0') + 1);
  if (text.back() == '.') text.pop_back();
  return text;
}

std::string Decimal::ToFormat(std::string_view format) const {
  if (format.starts_with('F')) return ToFixed(Converter::TryConvert<int>(format.substr(1)).value_or(2));
  return SafeFormat("{0:" + std::string(format) + "}", ToDouble());
}

std::string Decimal::ToFixed(int decimals) const {
  decimals = std::max(decimals, 0);
  Wide divisor = 1;
  for (int place = std::min(decimals, Places); place < Places; ++place) divisor *= 10;
  Wide rest = DivideRounded(_units, divisor);
  // The sign is read after rounding, so -0.001 with two decimals prints "0.00" without a minus.
  const bool isNegative = rest < 0;
  if (isNegative) rest = -rest;

  std::string text(static_cast<std::size_t>(std::max(decimals - Places, 0)), '0');  // built in reverse
  for (int place = std::min(decimals, Places); place > 0; --place, rest /= 10)
    text += static_cast<char>('0' + rest % 10);
  if (decimals > 0) text += '.';
  do text += static_cast<char>('0' + rest % 10);
  while ((rest /= 10) != 0);
  if (isNegative) text += '-';
  std::ranges::reverse(text);
  return text;
}

}  // namespace Parts
