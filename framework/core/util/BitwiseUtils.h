#pragma once

#include <bit>
#include <concepts>
#include <cstdint>
#include <limits>

#include "engine/base/Namespaces.h"

namespace Halvik::BitwiseUtils {

template <class T>
concept Bits = std::integral<T> && (sizeof(T) == 4 || sizeof(T) == 8);

// Returns the width of the type in bits.
template <Bits T>
constexpr int MaxBits(T) {
  return sizeof(T) * 8;
}

// Bit 0 is the least significant. The index wraps around.
template <Bits T>
constexpr bool GetBit(T value, int index) {
  return (value >> (index & (MaxBits(value) - 1))) & 1;
}

template <Bits T>
constexpr T SetBit(T value, int index, bool set) {
  const T bit = T{1} << (index & (MaxBits(value) - 1));
  return set ? value | bit : value & ~bit;
}

// Despite its name, returns the index of the LOWEST set bit. Returns INT32_MIN for 0, and 0 if only the sign bit is
// set.
template <Bits T>
constexpr std::int32_t GetMostSignificantSetBitIndex(T value) {
  if (value == 0) return std::numeric_limits<std::int32_t>::min();
  if (std::signed_integral<T> && value == std::numeric_limits<T>::min()) return 0;
  return std::countr_zero(static_cast<std::make_unsigned_t<T>>(value));
}

}  // namespace Halvik::BitwiseUtils
