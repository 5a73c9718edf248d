#pragma once

#include <bit>
#include <concepts>
#include <cstdint>
#include <limits>

#include "engine/base/Namespaces.h"

namespace Halvik::BitwiseUtils {

template <class T>
concept Bits = std::integral<T> &&(sizeof(T) == 4 || sizeof(T) == 8);

// The number of bits of the type, whatever the value.
template <Bits T>
constexpr int MaxBits(T) {
  return sizeof(T) * 8;
}

// Bit 0 is the least significant one; an index beyond the last bit starts again at 0.
template <Bits T>
constexpr bool GetBit(T value, int index) {
  return (value >> (index & (MaxBits(value) - 1))) & 1;
}

template <Bits T>
constexpr T SetBit(T value, int index, bool set) {
  const T bit = T{1} << (index & (MaxBits(value) - 1));
  return set ? value | bit : value & ~bit;
}

// The number of the LOWEST bit that is set, in spite of its name; the smallest int for 0, and 0 when only the sign is
// set.
template <Bits T>
constexpr std::int32_t GetMostSignificantSetBitIndex(T value) {
  if (value == 0) return std::numeric_limits<std::int32_t>::min();
  if (std::signed_integral<T> && value == std::numeric_limits<T>::min()) return 0;
  return std::countr_zero(static_cast<std::make_unsigned_t<T>>(value));
}

}  // namespace Halvik::BitwiseUtils
