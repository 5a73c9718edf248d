#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

namespace Parts {

// A fixed-point number with ten decimal places that represents every 64-bit integer exactly. Larger values are clamped.
class Decimal {
 public:
  Decimal() = default;
  template <std::integral T>
  Decimal(T value) : _units(static_cast<Wide>(value) * Scale) {}
  Decimal(double value);  // keeps 15 significant digits

  // Interpolates linearly towards `target`.
  Decimal Towards(Decimal target, float share) const;
  Decimal Truncated() const { return FromUnits(_units / Scale * Scale); }

  bool IsWhole() const { return _units % Scale == 0; }

  std::string ToText() const;               // "12.5"
  std::string ToFixed(int decimals) const;  // "12.50"; halves are rounded away from zero
  // "F2" means two fixed decimals. Other formats are passed to SafeFormat.
  std::string ToFormat(std::string_view format) const;
  double ToDouble() const { return static_cast<double>(_units) / static_cast<double>(Scale); }
  bool operator==(const Decimal&) const = default;

 private:
  using Wide = __int128;
  static constexpr int Places = 10;
  static constexpr std::int64_t Scale = 10'000'000'000;

  static Decimal FromUnits(Wide units) {
    Decimal value;
    value._units = units;
    return value;
  }

  Wide _units = 0;
};

}  // namespace Parts
