#pragma once

#include <cmath>
#include <concepts>
#include <limits>
#include <string>
#include <type_traits>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Returns true if the values differ by at most `precision`. The default is practically exact equality.
template <std::floating_point T>
bool AlmostEquals(T a, std::type_identity_t<T> b,
                  std::type_identity_t<T> precision = std::numeric_limits<T>::denorm_min()) {
  return std::abs(a - b) <= precision;
}

// Formats with at most `decimalPlaces` (0 to 15) decimals, rounding half to even: Round(12.5, 0) is "12".
std::string Round(double value, int decimalPlaces = 2);

}  // namespace Halvik
