#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Halvik {

// An exact, non-negative amount of real money. It keeps its number of decimal places: "4.90" stays "4.90".
class Money {
 public:
  Money() = default;

  // Accepts up to 18 digits with at most one decimal point, whatever the locale.
  static std::optional<Money> Parse(std::string_view text);

  bool IsZero() const { return _units == 0; }
  std::string ToString() const;       // "4.90"
  std::string ToShortString() const;  // "4.9"

 private:
  std::uint64_t _units = 0;  // the amount times 10 to the power of _decimals
  std::size_t _decimals = 0;
};

}  // namespace Halvik
