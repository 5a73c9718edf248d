/*
 * Keeps unique items in a std::unordered_set that is reached only through LockedObject::Invoke, so
 * each call is atomic by itself. Two calls in a row are not: another thread may add an item after
 * Contains returned false, so rely on the result of Add instead.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <unordered_set>
#include <utility>

#include "framework/core/util/threading/LockedObject.h"

namespace Halvik {

// A thread-safe set. `Add` returns true only for the call that inserted the item.
template <class T>
class ConcurrentHashSet {
 public:
  ConcurrentHashSet() = default;
  template <class TSequence>
  explicit ConcurrentHashSet(const TSequence& sequence) : _items(Items(std::begin(sequence), std::end(sequence))) {}

  bool Add(T item) {
    return _items.Invoke([&](Items& items) { return items.insert(std::move(item)).second; });
  }
  bool Remove(const T& item) {
    return _items.Invoke([&](Items& items) { return items.erase(item) > 0; });
  }
  void Clear() {
    _items.Invoke([](Items& items) { items.clear(); });
  }

  bool Contains(const T& item) const {
    return _items.Invoke([&](const Items& items) { return items.contains(item); });
  }
  std::int32_t Count() const {
    return _items.Invoke([](const Items& items) { return static_cast<std::int32_t>(items.size()); });
  }
  // Iterates in unspecified order, under the lock.
  template <class TAction>
  void ForEach(TAction action) const {
    // The recursive lock lets the action call back into this set, but it must not add or remove
    // items while the iterators are in use.
    _items.Invoke([&](const Items& items) { std::for_each(items.begin(), items.end(), std::ref(action)); });
  }

 private:
  using Items = std::unordered_set<T>;
  LockedObject<Items> _items;
};

template <class TSequence>
auto ToConcurrentHashSet(const TSequence& sequence) {
  // decay_t turns the const int& of a std::vector<int> into int. The set holds a mutex and cannot
  // be moved, so it is returned as an unnamed temporary.
  return ConcurrentHashSet<std::decay_t<decltype(*std::begin(sequence))>>(sequence);
}

}  // namespace Halvik
