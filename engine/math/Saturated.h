#pragma once

#include <algorithm>
#include <cstdint>

// Arithmetic for numbers from outside. A 64-bit Primitive that is read from JSON stays within a quarter of the type's
// range, so that a few of them can be added and subtracted without overflowing. These functions keep the same range in
// products, fractions and the sums of lists.

namespace Engine {

inline constexpr std::int64_t LargestNumber = INT64_MAX / 4;

constexpr std::int64_t Saturated(auto number) {
  constexpr auto largest = static_cast<decltype(number)>(LargestNumber);
  return static_cast<std::int64_t>(std::clamp(number, -largest, largest));
}

constexpr std::int64_t SaturatedSum(std::int64_t a, std::int64_t b) {
  return Saturated(__int128{a} + b);
}

// For the sum of a list.
constexpr void AddSaturated(std::int64_t& sum, std::int64_t number) {
  sum = SaturatedSum(sum, number);
}

constexpr std::int64_t SaturatedDifference(std::int64_t a, std::int64_t b) {
  return Saturated(__int128{a} - b);
}

constexpr std::int64_t SaturatedProduct(std::int64_t a, std::int64_t b) {
  return Saturated(__int128{a} * b);
}

}  // namespace Engine
