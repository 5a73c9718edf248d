/*
 * Parses and prints amounts with integers only, so no rounding occurs: "4.90" is held as 490 units
 * with 2 decimals.
 */
#include "services/platform/Money.h"

namespace Halvik {

std::optional<Money> Money::Parse(std::string_view text) {
  // Any number of 18 digits fits into 64 bits. Leading zeros count, too.
  constexpr std::size_t MaxDigits = 18;
  Money money;
  std::size_t digits = 0;
  bool hasPoint = false;
  for (const char character : text) {
    if (character == '.' && !hasPoint) {
      hasPoint = true;
      continue;
    }
    if (character < '0' || character > '9' || ++digits > MaxDigits) return std::nullopt;
    money._units = money._units * 10 + static_cast<std::uint64_t>(character - '0');
    if (hasPoint) ++money._decimals;
  }
  return digits == 0 ? std::nullopt : std::optional(money);
}

std::string Money::ToString() const {
  std::string text = std::to_string(_units);
  if (_decimals == 0) return text;
  // Ensures a digit before the point: 5 units with 2 decimals become "005", then "0.05".
  if (text.size() <= _decimals) text.insert(0, _decimals + 1 - text.size(), '0');
  return text.insert(text.size() - _decimals, 1, '.');
}

std::string Money::ToShortString() const {
  Money shortest = *this;
  for (; shortest._decimals > 0 && shortest._units % 10 == 0; --shortest._decimals) shortest._units /= 10;
  return shortest.ToString();
}

}  // namespace Halvik
