#pragma once

#include <cmath>
#include <concepts>
#include <limits>
#include <string>
#include <type_traits>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Whether the two differ by at most `precision`. Without one, only equal values (and neighbours of 0) pass.
template <std::floating_point T>
bool AlmostEquals(T a, std::type_identity_t<T> b,
                  std::type_identity_t<T> precision = std::numeric_limits<T>::denorm_min()) {
  return std::abs(a - b) <= precision;
}

// The value as text with at most 0 to 15 decimals. A tie goes to the even neighbour: Round(12.5, 0) is "12".
std::string Round(double value, int decimalPlaces = 2);

}  // namespace Halvik
