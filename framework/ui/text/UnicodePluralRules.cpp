/*
 * Chooses which plural form of a translation fits a number. Parse turns the displayed text into a
 * PluralNumber, GetPluralRule finds the function for a language, and that function maps the number
 * and the count of available forms to an index. Several rules read the count as a choice of
 * layout, so the same number can give different indexes in texts with different numbers of forms.
 */
#include "framework/ui/text/UnicodePluralRules.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "framework/core/Services.h"

namespace Halvik {

namespace {

std::size_t Singular(PluralNumber, std::size_t) {
  return 0;
}

// With three forms the first is for zero: 0, 1 and 5 give 0, 1 and 2. With two forms, 0 and 5 both
// give 1.
std::size_t DualOneOther(PluralNumber n, std::size_t count) {
  if (count == 2) return n.Is(1) ? 0 : 1;
  if (count == 3) return n.Is(0) ? 0 : n.Is(1) ? 1 : 2;
  if (count != 4) return 0;
  // The first form is for negative numbers.
  return n.IsNegative ? 0 : n.Is(0) ? 1 : n.Is(1) ? 2 : 3;
}

// Spanish and Portuguese: "un millón de monedas".
std::size_t Iberian(PluralNumber n, std::size_t count) {
  if (count == 2) return n.Is(1) ? 0 : 1;
  if (count != 3 || n.Is(1)) return 0;
  // The middle form is for whole millions: 2,000,000 gives 1, but 1,500,000 and 0 give 2.
  return n.EndsIn(1'000'000, 0, 0) && !n.Is(0) ? 1 : 2;
}

std::size_t DualFromZeroToTwo(PluralNumber n, std::size_t) {
  return n.Is(0) || n.Is(1) ? 0 : 1;
}

// 22 gives 1, while 12 gives 2 because the teens are an exception. 21 also gives 2, and a fraction
// such as 1.5 falls through to 3.
std::size_t Polish(PluralNumber n, std::size_t) {
  if (n.Is(1)) return 0;
  const bool isTeen = n.EndsIn(100, 12, 14);
  if (n.EndsIn(10, 2, 4) && !isTeen) return 1;
  return n.EndsIn(10, 0, 1) || n.EndsIn(10, 5, 9) || isTeen ? 2 : 3;
}

// The last two digits override the last one: 21 gives 0 but 11 gives 2, and 22 gives 1 but 12
// gives 2. A fraction gives 2 with three forms and 3 with four.
std::size_t RussianSerboCroatian(PluralNumber n, std::size_t count) {
  if (count != 3 && count != 4) return 0;
  if (n.EndsIn(10, 1, 1) && !n.EndsIn(100, 11, 11)) return 0;
  if (n.EndsIn(10, 2, 4) && !n.EndsIn(100, 12, 14)) return 1;
  if (count == 3) return 2;
  return n.EndsIn(10, 0, 0) || n.EndsIn(10, 5, 9) || n.EndsIn(100, 11, 14) ? 2 : 3;
}

struct Language {
  std::string_view Code;
  PluralRule Rule;
};
// The first entry is also the fallback for unknown codes, so English must stay in front.
constexpr Language Languages[] = {
    {"en", DualOneOther}, {"pl", Polish},   {"fr", DualFromZeroToTwo}, {"de", DualOneOther},
    {"it", DualOneOther}, {"es", Iberian},  {"pt", Iberian},           {"ru", RussianSerboCroatian},
    {"ja", Singular},     {"ko", Singular}, {"zh", Singular},
};

}  // namespace

// Parses digit by digit, because a double would lose the last digits, which select the form.
std::optional<PluralNumber> PluralNumber::Parse(std::string_view text) {
  constexpr std::int64_t Large = 1'000'000'000'000;
  const bool hasMinus = text.starts_with('-');
  if (hasMinus || text.starts_with('+')) text.remove_prefix(1);
  const std::string_view whole = text.substr(0, text.find('.'));
  // Without a point, `whole` is the entire text; the clamp keeps substr from throwing for a start
  // past the end.
  const std::string_view fraction = text.substr(std::min(whole.size() + 1, text.size()));
  const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
  // A lone sign or point has no digit and is refused, as is a second point. ".5" passes.
  if (std::ranges::none_of(text, isDigit) || !std::ranges::all_of(fraction, isDigit)) return std::nullopt;

  // Only a nonzero digit makes a fraction, so "2.00" counts as the integer 2.
  PluralNumber number{.HasFraction = fraction.find_first_not_of('0') != fraction.npos};
  for (const char c : whole) {
    if (c == ',') continue;
    if (!isDigit(c)) return std::nullopt;
    number.Whole = number.Whole * 10 + (c - '0');
    // Prevents overflow on long input while keeping the last twelve digits. The rules divide by at
    // most 1,000,000, which divides `Large`, so their remainders do not change.
    if (number.Whole > Large) number.Whole = Large + number.Whole % Large;
  }
  number.IsNegative = hasMinus && !number.Is(0);
  if (hasMinus) number.Whole = -number.Whole;
  return number;
}

PluralRule UnicodePluralRules::GetPluralRule(std::string_view twoLetterIsoLanguageName) {
  const auto found = std::ranges::find(Languages, twoLetterIsoLanguageName, &Language::Code);
  if (found != std::end(Languages)) return found->Rule;
  Services::Log()->Info(Format("PluralRule for {0} not found", twoLetterIsoLanguageName));
  return Languages[0].Rule;
}

}  // namespace Halvik
