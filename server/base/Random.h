#pragma once

#include <algorithm>
#include <string_view>
#include <vector>

#include "server/base/Json.h"

namespace Server {

// A seeded generator. Unlike the standard distributions, it gives the same sequence on every platform.
class Random {
 public:
  explicit Random(std::uint64_t seed, std::string_view purpose = {});

  Int Between(Int lowest, Int highest);  // inclusive
  double Fraction();                     // in [0, 1)
  bool Chance(double probability) { return Fraction() < probability; }

  template <class List>
  const auto& Pick(const List& list) {
    return list[static_cast<std::size_t>(Between(0, static_cast<Int>(std::size(list)) - 1))];
  }
  template <class List>
  void Shuffle(List& list) {
    for (std::size_t left = list.size(); left > 1; --left)
      std::swap(list[left - 1], list[static_cast<std::size_t>(Between(0, static_cast<Int>(left) - 1))]);
  }

 private:
  std::uint64_t Next();

  std::uint64_t _state;
};

}  // namespace Server
