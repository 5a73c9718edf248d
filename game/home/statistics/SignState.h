/*
 * Sorts a 64-bit number by its sign, with zero as a case of its own.
 */
#pragma once

#include <cstdint>

namespace Zemlo {

enum class SignState { Negative, Zero, Positive };

inline SignState SignStateOf(std::int64_t number) {
  return number < 0 ? SignState::Negative : number == 0 ? SignState::Zero : SignState::Positive;
}

}  // namespace Zemlo
