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

// The value with 0 to 15 decimals at most, as text: Round(12.5, 0) is "12", a tie goes to the even neighbour.
std::string Round(double value, int decimalPlaces = 2);

// The shortest text that reads back as the same value, the same in every language: "0.1", "1E+20", "-Infinity".
std::string InvariantText(double value);
std::string InvariantText(float value);

}  // namespace Halvik
