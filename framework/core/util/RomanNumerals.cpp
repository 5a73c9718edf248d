/*
 * Builds Roman numerals by repeatedly taking the largest value that still fits.
 */
#include "framework/core/util/RomanNumerals.h"

#include <string_view>

namespace Halvik::RomanNumerals {
namespace {

struct Rule {
  std::uint32_t N;
  std::string_view Symbol;
};

// Must stay in descending order, with pairs such as "CM" between the single letters: 1994 takes M,
// CM, XC and IV.
constexpr Rule Rules[] = {{1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"}, {100, "C"}, {90, "XC"}, {50, "L"},
                          {40, "XL"},  {10, "X"},   {9, "IX"},  {5, "V"},    {4, "IV"},  {1, "I"}};

}  // namespace

std::string ToRoman(std::uint32_t n) {
  std::string result;
  for (const Rule& rule : Rules) {
    for (; n >= rule.N; n -= rule.N) result += rule.Symbol;
  }
  return result;
}

}  // namespace Halvik::RomanNumerals
