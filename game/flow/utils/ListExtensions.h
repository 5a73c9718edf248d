#pragma once

#include <stdexcept>
#include <utility>

#include "engine/math/Random.h"

namespace Zemlo::ListExtensions {

template <class TList>
void Shuffle(TList& list) {
  const int count = static_cast<int>(list.size());
  for (int at = 0; at < count - 1; ++at) {
    const int other = Random::Shared().Integer(at, count);
    if (other != at) std::swap(list[static_cast<std::size_t>(at)], list[static_cast<std::size_t>(other)]);
  }
}

// Removes and returns the last element. Throws if the list is empty.
template <class TList>
auto Pop(TList& list) {
  if (list.empty()) throw std::out_of_range("cannot pop from an empty list");
  auto last = std::move(list.back());
  list.pop_back();
  return last;
}

}  // namespace Zemlo::ListExtensions
