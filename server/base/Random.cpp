/*
 * Produces repeatable numbers with SplitMix64.
 */
#include "server/base/Random.h"

namespace Server {

Random::Random(std::uint64_t seed, std::string_view purpose) : _state(seed * 0x9E3779B97F4A7C15u + 1) {
  // Mixes in the purpose, so one seed gives different purposes their own sequences.
  for (unsigned char byte : purpose) _state = (_state ^ byte) * 0x100000001B3u;
}

std::uint64_t Random::Next() {
  std::uint64_t mixed = _state += 0x9E3779B97F4A7C15u;
  mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9u;
  mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EBu;
  return mixed ^ (mixed >> 31);
}

Int Random::Between(Int lowest, Int highest) {
  if (highest <= lowest) return lowest;
  // Between(1, 6) adds a remainder of 0 to 5 to 1.
  return lowest + static_cast<Int>(Next() % static_cast<std::uint64_t>(highest - lowest + 1));
}

double Random::Fraction() {
  // Keeps 53 bits, which a double holds exactly, so the result never rounds up to 1.
  return static_cast<double>(Next() >> 11) * 0x1p-53;
}

}  // namespace Server
