#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Halvik {

// A number as the plural rules use it. A fraction is never "one" or "few".
struct PluralNumber {
  std::int64_t Whole = 0;  // the integer part; only the last digits of very large numbers
  bool HasFraction = false;
  bool IsNegative = false;

  // Returns nullopt if the text is not a number.
  static std::optional<PluralNumber> Parse(std::string_view text);

  bool Is(std::int64_t number) const { return !HasFraction && Whole == number; }
  // Returns true if the number is an integer and its remainder is in [min, max].
  bool EndsIn(std::int64_t modulus, std::int64_t min, std::int64_t max) const {
    return !HasFraction && Whole % modulus >= min && Whole % modulus <= max;
  }
};

// Returns the index of the plural form for a number. It may be `pluralCount` or greater.
using PluralRule = std::size_t (*)(PluralNumber number, std::size_t pluralCount);

struct UnicodePluralRules {
  // Takes a language code such as "pl". Unknown languages use the English rule.
  static PluralRule GetPluralRule(std::string_view twoLetterIsoLanguageName);
};

}  // namespace Halvik
