#pragma once

#include <cstdint>

#include "engine/math/Vector2.h"

namespace Engine {

// A random number generator that produces the same sequence for a seed on every platform.
class Random {
 public:
  Random();  // randomly seeded
  explicit Random(std::uint64_t seed) { Seed(seed); }
  void Seed(std::uint64_t seed);
  // The default generator, one per thread.
  static Random& Shared();
  // Makes runs repeatable: from now on, generators without a seed of their own count up from this one.
  static void UseFixedSeeds(std::uint64_t first);

  // Returns a value in [low, high), or `low` if the range is empty.
  int Integer(int low, int high);
  // Returns a value in [low, high].
  float Float(float low = 0, float high = 1);
  Vector2 InUnitDisc();

 private:
  std::uint32_t Next();

  std::uint64_t _state = 0;
};

}  // namespace Engine
