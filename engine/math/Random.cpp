/*
 * Implements a small seeded generator: Next advances the 64-bit state, and all other draws are
 * built on its 32-bit results. Generators without a seed take one from a shared atomic counter if
 * fixed seeds are in use, and from the system otherwise.
 */
#include "engine/math/Random.h"

#include <atomic>
#include <bit>
#include <random>

namespace Engine {

namespace {

std::atomic<std::uint64_t> nextFixedSeed{0};  // 0: seeds are random

}  // namespace

void Random::UseFixedSeeds(std::uint64_t first) {
  // Comes before the store because Shared() may construct its generator here, which would use up
  // first + 1.
  Shared().Seed(first);
  nextFixedSeed = first + 1;
}

Random::Random() {
  if (nextFixedSeed != 0) {
    Seed(nextFixedSeed++);
    return;
  }
  std::random_device device;
  Seed(std::uint64_t{device()} << 32 | device());
}

void Random::Seed(std::uint64_t seed) {
  _state = 0;
  // Stepping before and after adding the seed mixes it into the whole state before the first
  // number is drawn.
  Next();
  _state += seed;
  Next();
}

Random& Random::Shared() {
  thread_local Random random;
  return random;
}

int Random::Integer(int low, int high) {
  if (high <= low) return low;
  // Unsigned subtraction also handles ranges wider than an int can hold.
  const std::uint32_t count = static_cast<std::uint32_t>(high) - static_cast<std::uint32_t>(low);
  // Rejection sampling avoids modulo bias.
  const std::uint32_t leftOver = -count % count;
  // For a count of 10, leftOver is 6. Rejecting 0 to 5 leaves a multiple of 10 numbers, so each
  // remainder is equally likely.
  std::uint32_t number = Next();
  while (number < leftOver) number = Next();
  return static_cast<int>(static_cast<std::uint32_t>(low) + number % count);
}

float Random::Float(float low, float high) {
  // 24 bits, the precision of a float.
  const float share = static_cast<float>(Next() >> 8) / 16777215.f;
  return low + (high - low) * share;
}

Vector2 Random::InUnitDisc() {
  while (true) {
    const Vector2 point{Float(-1, 1), Float(-1, 1)};
    if (Dot(point, point) <= 1) return point;
  }
}

// PCG-XSH-RR: small, fast, and good enough for games.
std::uint32_t Random::Next() {
  const std::uint64_t old = _state;
  _state = old * 6364136223846793005u + 1442695040888963407u;
  const auto mixed = static_cast<std::uint32_t>((old >> 18 ^ old) >> 27);
  return std::rotr(mixed, static_cast<int>(old >> 59));
}

}  // namespace Engine
