#include "framework/core/util/FloatExtensions.h"

#include <algorithm>
#include <charconv>
#include <iterator>

namespace Halvik {
namespace {

template <class T>
std::string ShortestText(T value) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
  if (value == 0) return "0";  // Also for -0, which would show as "-0".
  const double magnitude = std::abs(static_cast<double>(value));
  const bool isPlain = magnitude >= 1e-5 && magnitude < 1e15;
  char text[40];
  const char* end =
      std::to_chars(text, std::end(text), value, isPlain ? std::chars_format::fixed : std::chars_format::scientific).ptr;
  std::replace(text, text + (end - text), 'e', 'E');
  return std::string(text, end);
}

}  // namespace

std::string Round(double value, int decimalPlaces) {
  constexpr double HasNoDecimals = 1e16;
  if (std::abs(value) >= HasNoDecimals) return InvariantText(value);
  const double scale = std::pow(10.0, std::clamp(decimalPlaces, 0, 15));
  return InvariantText(std::nearbyint(value * scale) / scale);
}

std::string InvariantText(double value) { return ShortestText(value); }
std::string InvariantText(float value) { return ShortestText(value); }

}  // namespace Halvik
