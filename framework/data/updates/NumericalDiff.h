#pragma once

#include <cstdint>

#include "engine/base/Namespaces.h"

namespace Halvik {

// How much a number changed.
struct NumericalDiff {
  std::int64_t Value = 0;

  NumericalDiff Reversed() const { return {Add(0, 0 - static_cast<std::uint64_t>(Value))}; }
  NumericalDiff Merge(NumericalDiff other) const { return {Add(Value, static_cast<std::uint64_t>(other.Value))}; }
  bool IsEmpty() const { return Value == 0; }
  bool operator==(const NumericalDiff&) const = default;

 private:
  // Wraps around to avoid signed overflow, since server values are not validated.
  static std::int64_t Add(std::int64_t a, std::uint64_t b) {
    return static_cast<std::int64_t>(static_cast<std::uint64_t>(a) + b);
  }
};

}  // namespace Halvik
