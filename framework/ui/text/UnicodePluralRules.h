#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Halvik {

// A number as grammar sees it: a fraction is neither one nor few.
struct PluralNumber {
  std::int64_t Whole = 0;  // without the fraction; of a very large one only the end is right
  bool HasFraction = false;
  bool IsNegative = false;

  // None when the text is no number.
  static std::optional<PluralNumber> Parse(std::string_view text);

  bool Is(std::int64_t number) const { return !HasFraction && Whole == number; }
  // Whether the number without whole multiples of `modulus` is between the two.
  bool EndsIn(std::int64_t modulus, std::int64_t min, std::int64_t max) const {
    return !HasFraction && Whole % modulus >= min && Whole % modulus <= max;
  }
};

// Which of `pluralCount` forms goes with a number. It may name one that does not exist.
using PluralRule = std::size_t (*)(PluralNumber number, std::size_t pluralCount);

struct UnicodePluralRules {
  // By language code: "pl". Unknown languages count as English does.
  static PluralRule GetPluralRule(std::string_view twoLetterIsoLanguageName);
};

}  // namespace Halvik
