#pragma once

#include <cstdint>

#include "engine/math/Vector2.h"

namespace Engine {

// The same seed gives the same numbers on every machine.
class Random {
 public:
  Random();  // different on every start
  explicit Random(std::uint64_t seed) { Seed(seed); }
  void Seed(std::uint64_t seed);
  // The one that the game plays with; each thread has its own.
  static Random& Shared();

  // From `low` to below `high`; `low` itself when there is nothing between them.
  int Integer(int low, int high);
  // From `low` to `high`, both included.
  float Float(float low = 0, float high = 1);
  Vector2 InUnitDisc();

 private:
  std::uint32_t Next();

  std::uint64_t _state = 0;
};

}  // namespace Engine
