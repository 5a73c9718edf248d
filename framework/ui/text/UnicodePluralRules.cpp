#include "framework/ui/text/UnicodePluralRules.h"

#include <algorithm>
#include <cmath>

#include "framework/core/Services.h"
#include "framework/core/util/Converter.h"

namespace Halvik {

namespace {

std::size_t Singular(PluralNumber, std::size_t) {
  return 0;
}

std::size_t DualOneOther(PluralNumber n, std::size_t count) {
  if (count == 2) return n.Is(1) ? 0 : 1;
  if (count == 3) return n.Is(0) ? 0 : n.Is(1) ? 1 : 2;
  if (count != 4) return 0;
  // The first form is for less than nothing.
  return n.Whole < 0 ? 0 : n.Is(0) ? 1 : n.Is(1) ? 2 : 3;
}

// Spanish and Portuguese: "un millón de monedas".
std::size_t Iberian(PluralNumber n, std::size_t count) {
  if (count == 2) return n.Is(1) ? 0 : 1;
  if (count != 3 || n.Is(1)) return 0;
  return n.EndsIn(1'000'000, 0, 0) && !n.Is(0) ? 1 : 2;
}

std::size_t DualFromZeroToTwo(PluralNumber n, std::size_t) {
  return n.Is(0) || n.Is(1) ? 0 : 1;
}

std::size_t Polish(PluralNumber n, std::size_t) {
  if (n.Is(1)) return 0;
  const bool isTeen = n.EndsIn(100, 12, 14);
  if (n.EndsIn(10, 2, 4) && !isTeen) return 1;
  return n.EndsIn(10, 0, 1) || n.EndsIn(10, 5, 9) || isTeen ? 2 : 3;
}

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
constexpr Language Languages[] = {
    {"en", DualOneOther}, {"pl", Polish},   {"fr", DualFromZeroToTwo}, {"de", DualOneOther},
    {"it", DualOneOther}, {"es", Iberian},  {"pt", Iberian},           {"ru", RussianSerboCroatian},
    {"ja", Singular},     {"ko", Singular}, {"zh", Singular},
};

}  // namespace

std::optional<PluralNumber> PluralNumber::Parse(std::string_view text) {
  if (const auto whole = Converter::TryConvert<std::int64_t>(text)) return PluralNumber{*whole, false};
  const auto number = Converter::TryConvert<double>(text);
  if (!number || std::abs(*number) >= 0x1p63) return std::nullopt;
  return PluralNumber{static_cast<std::int64_t>(*number), *number != std::trunc(*number)};
}

PluralRule UnicodePluralRules::GetPluralRule(std::string_view twoLetterIsoLanguageName) {
  const auto found = std::ranges::find(Languages, twoLetterIsoLanguageName, &Language::Code);
  if (found != std::end(Languages)) return found->Rule;
  Services::Log()->Info(Format("PluralRule for {0} not found", twoLetterIsoLanguageName));
  return Languages[0].Rule;
}

}  // namespace Halvik
