/*
 * Rounds by scaling up, rounding to an integer and scaling back down.
 */
#include "framework/core/util/FloatExtensions.h"

#include <algorithm>

#include "engine/base/Format.h"

namespace Halvik {

std::string Round(double value, int decimalPlaces) {
  constexpr double HasNoDecimals = 1e16;
  // Huge values could overflow when scaled. Infinity also leaves here.
  if (std::abs(value) >= HasNoDecimals) return TextOf(value);
  const double scale = std::pow(10.0, std::clamp(decimalPlaces, 0, 15));
  return TextOf(std::nearbyint(value * scale) / scale);
}

}  // namespace Halvik
